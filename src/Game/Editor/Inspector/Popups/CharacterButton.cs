/*
 * Makes a button for one choice in a grid of characters, with a looping portrait or, if there is
 * none, a sign. Make assembles the button, tries MakePortrait and falls back to ShowSign, then
 * starts the animation through Dance. The portrait field carries the outcome: while it is null,
 * Dance and OnBeat do nothing. The owner has to call OnBeat for the portrait to follow the beat.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>A character who moves with the beat, to be chosen.</summary>
public sealed class CharacterButton : ZVEditorBase, IPointerEnter, IPointerExit
{
    public const int Width = 33;
    public const int Height = 36;
    private const float Scale = 2;

    private CustomPortrait? portrait;

    public CharacterChoice choice { get; private set; }

    /// <summary>Called when the pointer comes.</summary>
    public Action? onPointed;

    /// <summary>Called when the pointer goes.</summary>
    public Action? onLeft;

    /// <param name="parent">The grid.</param>
    /// <param name="choice">Who or what is offered.</param>
    /// <param name="crotchet">The seconds of a beat.</param>
    /// <param name="onClick">The author has chosen it.</param>
    public static CharacterButton Make(Transform parent, CharacterChoice choice, float crotchet, Action onClick)
    {
        var made = GameObject.Assemble(() =>
        {
            var button = UI.ToolButton(parent, "", onClick);
            return button.gameObject.AddComponent<CharacterButton>(b =>
            {
                // MakePortrait and ShowSign read the choice, so it is set before them.
                b.choice = choice;
                b.MakePortrait(crotchet);
                if (b.portrait is null)
                    b.ShowSign(button);
            });
        });
        made.Dance();
        return made;
    }

    public void OnPointerEnter(PointerEvent e) => onPointed?.Invoke();

    public void OnPointerExit(PointerEvent e) => onLeft?.Invoke();

    public void OnBeat() => portrait?.OnBeat();

    private void MakePortrait(float crotchet)
    {
        // Leaving here or at the next check keeps portrait null, and Make then shows a sign
        // instead.
        if (editor.characters.Find(choice.character, choice.customCharacter) is not { mainTexture: not null, clips.Count: > 0 } data)
            return;
        var name = choice.expression ?? GC.NeutralExpression;
        if (!data.clips.TryGetValue(name, out var clip))
            return;
        var picture = RawImage.Make(transform, "Portrait");
        // The picture lies on the button and would otherwise take the pointer from it.
        picture.catchesPointer = false;
        var size = clip.GetPortraitTransformSize() / Scale;
        // Half the clip's size, with each side limited on its own to 29 by 30. A clip of 80 by 50
        // becomes 40 by 25 and is drawn 29 by 25.
        picture.rectTransform.Put(
            Corner.LowerCenter,
            0,
            4,
            MathF.Min(MathF.Round(size.X), Width - 4),
            MathF.Min(MathF.Round(size.Y), Height - 6)
        );
        portrait = picture.gameObject.AddComponent<CustomPortrait>(p =>
        {
            p.customCrotchet = crotchet;
            p.forceLoop = true;
        });
    }

    private void Dance()
    {
        if (portrait is null || editor.characters.Find(choice.character, choice.customCharacter) is not { } data)
            return;
        portrait.Setup(data, choice.character, choice.expression ?? GC.NeutralExpression);
        // The portrait keeps moving while the game's time is slowed or stopped.
        portrait.customAnimation.ignoreTimescale = true;
    }

    /// <summary>Nobody and somebody new have no portrait.</summary>
    private void ShowSign(Button button)
    {
        // Everyone but New gets the cross, also a character whose data or clip wasn't found.
        var icon = Image.Make(transform, "Sign", Resources.LoadSprite("UI/Tools", choice.character == Character.New ? "plus" : "close"));
        icon.catchesPointer = false;
        icon.rectTransform.Put(Corner.MiddleCenter, 0, 1, icon.rectTransform.width, icon.rectTransform.height);
        button.words!.gameObject.SetActive(false);
    }
}
