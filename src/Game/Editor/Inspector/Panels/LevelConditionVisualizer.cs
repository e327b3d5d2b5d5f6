/*
 * Shows a text bubble beside a widget, with the recommended conditions of some settings. Make
 * builds it hidden, with an alpha of 0; Show fills, measures and places it, and ToggleVisibility
 * scales and fades it in or out. While animating is true from the start of that animation, visible
 * changes at its end, so Show and OnFrameEnd look at both. OnFrameEnd closes the bubble after a
 * click, a turn of the wheel, or when its widget is no longer active.
 */
using System.Numerics;
using System.Text;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>A bubble that says what a setting of the level should be like. Any click or turn of the wheel closes it.</summary>
public sealed class LevelConditionVisualizer : ZVEditorBase
{
    private const float VisibilityChangeAnimDuration = 0.1f;
    private const int VerticalBorderSize = 10;
    private const int HorizontalBorderSize = 7;
    private const int Width = 170;

    private Text conditionsText = null!;
    private CanvasGroup canvasGroup = null!;
    /// <summary>
    /// The widget of the last Show. OnFrameEnd watches it, so that the bubble doesn't outlive the
    /// panel it belongs to.
    /// </summary>
    private RectTransform? setting;
    private bool animating;

    /// <summary>The second click of a double click on the question mark must not close the bubble again.</summary>
    private AnswerDelay delay;

    public bool visible { get; private set; }

    private RectTransform rectTransform => (RectTransform)transform;

    /// <param name="screen">The bubble lies above all that it has so far.</param>
    public static LevelConditionVisualizer Make(Transform screen) =>
        GameObject.Assemble(() =>
        {
            var panel = UI.Panel(screen, "Conditions", "panel_flat");
            panel.catchesPointer = false;
            return panel.gameObject.AddComponent<LevelConditionVisualizer>(v =>
            {
                v.canvasGroup = panel.gameObject.AddComponent<CanvasGroup>();
                v.canvasGroup.alpha = 0;
                v.conditionsText = Text.Make(panel.transform, "Text", "", Corner.UpperLeft, Theme.Ink);
            });
        });

    /// <summary>Shows the conditions of some settings beside a widget. If the bubble is already shown, it closes.</summary>
    public void Show(RectTransform settingRect, LevelSettingName[] settings)
    {
        // A call during the animation of 0.1 seconds is dropped, not queued.
        if (animating)
            return;
        if (visible)
        {
            // OnFrameEnd may see the same click. Hide sets animating at once, so whichever of the
            // two comes second does nothing.
            if (delay.isOverForClicks)
                Hide();
            return;
        }
        setting = settingRect;
        delay.Start();
        // The width must be set before preferredHeight is read, because the height of the text
        // depends on it. The height of 0 only holds until then.
        conditionsText.rectTransform.Put(Corner.UpperLeft, HorizontalBorderSize, 0, Width, 0);
        conditionsText.text = TextOf(settings);
        ZVStringToUIText.Apply(conditionsText, changeFontForLanguage: true, isStatusText: false, 0);
        var height = conditionsText.preferredHeight;
        // Half of the vertical border lies above the text and half below: a text 60 high starts at
        // -5 in a bubble 70 high.
        conditionsText.rectTransform.Put(Corner.UpperLeft, HorizontalBorderSize, -VerticalBorderSize / 2, Width, height);
        Place(settingRect, height + VerticalBorderSize);
        transform.SetAsLastSibling();
        LevelEditorPlaySound("sndEditorPopupSmall", MixerPath.LevelEditorInspectorPanel);
        ToggleVisibility(show: true, null);
    }

    public void Hide(Action? onComplete = null)
    {
        ToggleVisibility(show: false, onComplete);
        LevelEditorPlaySound("sndEditorPopdownSmall", MixerPath.LevelEditorInspectorPanel);
    }

    public void ToggleVisibility(bool show, Action? onComplete)
    {
        animating = true;
        // Older tweens of the same targets would go on writing scale and alpha against the new
        // ones.
        Tweens.Kill(rectTransform);
        Tweens.Kill(canvasGroup);
        // Start value of both scale and alpha; 1 - from is the end. Opening runs from 0 to 1,
        // closing from 1 to 0.
        var from = show ? 0 : 1;
        rectTransform.localScale = new Vector3(from, from, 1);
        canvasGroup.alpha = from;
        var options = new TweenOptions { ease = show ? Ease.OutExpo : Ease.InExpo, unscaled = true };
        rectTransform.TweenScale(new Vector3(1 - from, 1 - from, 1), VisibilityChangeAnimDuration, options);
        // The scale tween has no onComplete, so the state is settled once, here. It is set before
        // the caller's action runs, which can therefore rely on visible.
        canvasGroup.TweenAlpha(
            1 - from,
            VisibilityChangeAnimDuration,
            options with
            {
                onComplete = () =>
                {
                    animating = false;
                    visible = show;
                    onComplete?.Invoke();
                },
            }
        );
    }

    /// <summary>
    /// A setting that has an entry gives its localized name with a colon, then a line starting with
    /// "- " for each recommended condition. Other conditions are left out.
    /// </summary>
    internal static string TextOf(LevelSettingName[] settings)
    {
        var text = new StringBuilder();
        foreach (var setting in settings)
        {
            if (text.Length > 0)
                text.Append("\n\n");
            if (Array.Find(LevelErrorContainer.Shared.showableErrors, entry => entry.settingName == setting) is not { } found)
                continue;
            text.Append(ZVString.Get(found.settingNameToken)).Append(':');
            foreach (var condition in found.errors)
                if (condition.recommended)
                    text.Append("\n- ").Append(condition.GetLocalized());
        }
        return text.ToString();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var isClicked = Input.GetMouseButtonUp(0) || Input.GetMouseButtonUp(1) || Input.GetMouseButtonUp(2);
        // The panel may close by a key.
        var isOver =
            isClicked && delay.isOverForClicks || Input.mouseScroll.Y != 0 || setting is not { gameObject.activeInHierarchy: true };
        // Before the first Show, setting is null and counts as over, but visible is still false
        // then.
        if (visible && !animating && isOver)
            Hide();
    }

    /// <summary>The bubble stands at the right of the widget, inside the screen.</summary>
    private void Place(RectTransform beside, float height)
    {
        var screen = (RectTransform)transform.parent!;
        var corner = EditorLook.PlaceOn(screen, beside, new Vector2(beside.rect.xMax, beside.rect.yMax));
        // Below the top edge, y is negative. With a screen 200 high and a bubble 70 high, it stays
        // between -130 and 0. For a bubble taller than the screen, the lower limit would be above
        // 0 and Math.Clamp would throw; Math.Min makes it 0, so the bubble starts at the top.
        var y = Math.Clamp(MathF.Round(corner.Y) + 2, Math.Min(0, height - screen.height), 0);
        rectTransform.Put(Corner.UpperLeft, MathF.Round(corner.X), y, Width + 2 * HorizontalBorderSize, height);
    }
}
