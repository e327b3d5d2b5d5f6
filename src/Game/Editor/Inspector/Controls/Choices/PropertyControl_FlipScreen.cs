/*
 * Translates between the two mirror flags of an event and one named option. A single table serves
 * both directions: Save finds the flags by the toggle's name, and ShownOption finds the name by
 * the flags.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Chooses the directions in which the picture is mirrored.</summary>
public sealed class PropertyControl_FlipScreen : PropertyControl_ToggleGroup
{
    private static readonly (string Name, bool X, bool Y)[] ways =
    [
        ("none", false, false),
        ("horizontally", true, false),
        ("vertically", false, true),
        ("bothAxes", true, true),
    ];

    protected override string[] allOptions => Array.ConvertAll(ways, static way => way.Name);

    public override void Save(LevelEvent_Base levelEvent)
    {
        // Without an active toggle, Find returns a default tuple, so both flags become false, as
        // for "none".
        var flip = (LevelEvent_FlipScreen)levelEvent;
        (_, flip.flipX, flip.flipY) = Array.Find(ways, way => way.Name == toggleGroup.ActiveToggle?.name);
    }

    protected override string ShownOption(LevelEvent_Base levelEvent)
    {
        var flip = (LevelEvent_FlipScreen)levelEvent;
        // The table holds all four pairs of flags, so there is a match for each event.
        return Array.Find(ways, way => way.X == flip.flipX && way.Y == flip.flipY).Name;
    }

    protected override string NameOf(string option) => ZVString.Get("editor.FlipScreen." + option);
}
