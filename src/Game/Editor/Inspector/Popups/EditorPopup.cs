using System.Numerics;
using Corner = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>A small window that belongs to the control that opened it, and stands beside it.</summary>
public abstract class EditorPopup : ZVEditorBase
{
    /// <summary>Between the panel's upper left corner and its contents.</summary>
    protected const int Margin = 7;

    /// <summary>The same at the lower right, where the frame has a shadow.</summary>
    private const int FarMargin = 12;
    private const float Gap = 3;

    private EditorPopups owner = null!;

    /// <summary>The visible part.</summary>
    protected RectTransform panel = null!;

    public bool isOpen { get; private set; }

    /// <summary>Everything else is dimmed, and a click on it closes the popup.</summary>
    internal virtual bool usesShade => true;

    /// <summary>While it is open, keys don't reach the level behind it.</summary>
    internal virtual bool takesKeys => usesShade;

    /// <summary>False for a question that needs an answer.</summary>
    internal virtual bool closesOnShade => true;

    /// <summary>Return accepts also while the author types in it.</summary>
    internal virtual bool asksForText => false;

    protected virtual string openSound => "sndEditorPopupLarge";
    protected virtual string closeSound => "sndEditorPopdownLarge";

    /// <summary>It disappears without an animation.</summary>
    protected virtual bool closesAtOnce => false;

    internal static T Make<T>(EditorPopups owner)
        where T : EditorPopup, new() =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make(typeof(T).Name, owner.transform).Fill();
            var popup = root.gameObject.AddComponent<T>(p =>
            {
                p.owner = owner;
                p.panel = UI.Panel(root).rectTransform;
                p.panel.pivot = new Vector2(0, 1);
                p.Build();
            });
            root.gameObject.SetActive(false);
            return popup;
        });

    public void Hide()
    {
        if (!isOpen)
            return;
        // Without a click, its field would still have the keys.
        if (EventSystem.selected?.GetComponentInParent<EditorPopup>() == this)
            EventSystem.selected = null;
        OnHide();
        isOpen = false;
        owner.NoteChange();
        if (closeSound != "")
            LevelEditorPlaySound(closeSound, MixerPath.LevelEditorInspectorPanel);
        if (closesAtOnce)
            gameObject.SetActive(false);
        else
            Scale(
                1,
                0,
                constants.roomsSelectionPopup_hideAnimDuration,
                constants.roomsSelectionPopup_hideAnimEase,
                () => gameObject.SetActive(false)
            );
    }

    /// <summary>Return, or the button of a pad that confirms. What was chosen in most popups holds already.</summary>
    protected internal virtual void Accept() => Hide();

    /// <summary>Escape, or the button of a pad that goes back.</summary>
    protected internal virtual void Decline()
    {
        if (closesOnShade)
            Hide();
    }

    /// <summary>Makes the widgets inside <see cref="panel"/>.</summary>
    protected abstract void Build();

    /// <summary>The last chance to hand on what was chosen.</summary>
    protected virtual void OnHide() { }

    /// <summary>Opens the popup at the right of a widget, or as near as the screen allows. The size is that of its contents.</summary>
    protected void Open(RectTransform beside, float width, float height)
    {
        Place(beside, width, height);
        Appear();
    }

    /// <summary>Opens a popup that belongs to no widget.</summary>
    protected void OpenInMiddle(float width, float height)
    {
        width += Margin + FarMargin;
        height += Margin + FarMargin;
        var screen = (RectTransform)transform;
        panel.Put(Corner.UpperLeft, MathF.Round((screen.width - width) / 2), -MathF.Round((screen.height - height) / 2), width, height);
        Appear();
    }

    private void Appear()
    {
        isOpen = true;
        editor.LeaveFullscreen();
        gameObject.SetActive(true);
        transform.SetAsLastSibling();
        owner.NoteChange();
        LevelEditorPlaySound(openSound, MixerPath.LevelEditorInspectorPanel);
        Scale(0, 1, constants.roomsSelectionPopup_showAnimDuration, constants.roomsSelectionPopup_showAnimEase, null);
    }

    protected void Place(RectTransform beside, float width, float height)
    {
        width += Margin + FarMargin;
        height += Margin + FarMargin;
        var screen = (RectTransform)transform;
        var corner = EditorLook.PlaceOn(screen, beside, new Vector2(beside.rect.xMax, beside.rect.yMax));
        var x = Math.Clamp(MathF.Round(corner.X) + Gap, 0, Math.Max(0, screen.width - width));
        var y = Math.Clamp(MathF.Round(corner.Y) + Gap, Math.Min(0, height - screen.height), 0);
        panel.Put(Corner.UpperLeft, x, y, width, height);
    }

    private void Scale(float from, float to, float seconds, Ease ease, Action? then)
    {
        Tweens.Kill(panel);
        panel.localScale = new Vector3(from, from, 1);
        panel.TweenScale(
            new Vector3(to, to, 1),
            seconds,
            new()
            {
                ease = ease,
                unscaled = true,
                id = GC.NoKillOnReload,
                onComplete = then,
            }
        );
    }
}
