/*
 * Edits a beat pattern that has one character for each box. AddListeners builds the buttons,
 * UpdateUI reads the pattern and the offbeat from the event, clicks change these two fields and
 * then call the action, and Save writes them back. UpdateUI has to run before Save, as the pattern
 * is empty until then and ShowValue reads a character for each box.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>The beat boxes of a row. Each mouse button changes a box in its own way; the buttons below choose the offbeat.</summary>
public sealed class PropertyControl_BeatModifiers : PropertyControl
{
    private const int Step = 25;
    private const int Gap = 2;
    private const int BoxHeight = 18;
    private const int NoBeat = -1;

    /// <summary>The characters of a pattern, with their pictures.</summary>
    private static readonly (char Sign, string Icon)[] all =
    [
        ('-', "pulse"),
        ('x', "pulseX"),
        ('u', "pulseUp"),
        ('d', "pulseDown"),
        ('b', "pulsePull"),
        ('r', "pulseRelease"),
    ];

    private readonly Image[] icons = new Image[Row.BeatboxCount];
    private readonly Image[] syncoIcons = new Image[Row.BeatboxCount];
    private char[] value = [];

    /// <summary>The offbeat, or -1 for none.</summary>
    public int syncoBeat = NoBeat;

    public override GameObject controlObject => gameObject;

    private BeatModifiersAttribute controlAttribute => (BeatModifiersAttribute)propertyInfo.controlAttribute;

    public override void AddListeners(ChangeAction action)
    {
        for (var i = 0; i < icons.Length; i++)
        {
            // The handlers need their own copy: i is shared by the whole loop and would equal
            // icons.Length by the time of a click.
            var beat = i;
            icons[i] = MakeButton(i, 0, button => ChangeBeat(beat, button, action));
            if (controlAttribute.syncoBeat)
                syncoIcons[i] = MakeButton(i, -BoxHeight - Gap, button => ChangeOffbeat(beat, button, action));
        }
        SetPropertyControlHeight(controlAttribute.syncoBeat ? 2 * BoxHeight + Gap : BoxHeight);
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        // A missing or short pattern is filled up with '-', so that each box has a character.
        // Characters beyond the last box aren't shown, but stay in the array and are saved again.
        value = ((string?)GetEventValue(levelEvent) ?? "").PadRight(icons.Length, all[0].Sign).ToCharArray();
        syncoBeat = (levelEvent as LevelEvent_SetRowXs)?.syncoBeat ?? NoBeat;
        ShowValue();
    }

    public override void Save(LevelEvent_Base levelEvent)
    {
        ShowValue();
        SetEventValue(levelEvent, new string(value));
        if (levelEvent is LevelEvent_SetRowXs skips)
            skips.syncoBeat = syncoBeat;
    }

    private void ChangeBeat(int beat, int button, ChangeAction action)
    {
        var signs = button switch
        {
            0 when controlAttribute.leftClick => "-x",
            1 when controlAttribute.rightClick => "ud",
            2 when controlAttribute.middleClick => "br",
            _ => "",
        };
        if (signs == "")
            return;
        // Goes to the next sign of the pair. A sign from another pair has index -1 and so becomes
        // the first: a left click turns 'u' into '-', and a right click turns 'x' into 'u'.
        value[beat] = signs[(signs.IndexOf(value[beat]) + 1) % signs.Length];
        action(null, "sndButtonClick");
    }

    private void ChangeOffbeat(int beat, int button, ChangeAction action)
    {
        if (button != 0)
            return;
        // A second click on the chosen box removes the offbeat.
        syncoBeat = syncoBeat == beat ? NoBeat : beat;
        action(null, "sndButtonClick");
    }

    private void ShowValue()
    {
        for (var i = 0; i < icons.Length; i++)
        {
            var sign = value[i];
            // For an unknown character, Find returns a default tuple whose Icon is null, so the
            // box shows the plain pulse while the character stays in the pattern.
            Show(icons[i], Array.Find(all, known => known.Sign == sign).Icon ?? all[0].Icon);
            if (controlAttribute.syncoBeat)
                Show(syncoIcons[i], syncoBeat == i ? "syncoOn" : "syncoOff");
        }
    }

    private static void Show(Image image, string icon)
    {
        image.sprite = Resources.LoadSprite("UI/Tools", icon);
        image.SetNativeSize();
    }

    private Image MakeButton(int beat, int y, Action<int> onClick)
    {
        var button = UI.ToolButton(transform, $"{beat + 1}", Resources.LoadSprite("UI/Tools", all[0].Icon));
        button.rectTransform.Put(Corner.UpperLeft, beat * Step, y, Step - Gap, BoxHeight);
        button.gameObject.AddComponent<ClickReport>().onAnyClick = onClick;
        return (Image)button.words!;
    }
}
