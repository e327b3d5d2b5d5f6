/*
 * Changes how the song goes on after a bar: on its beat, the event hands the level a bar, absolute
 * or relative, and then hands the conductor the play style. NextBar and Relative depend on each
 * other through their setters, which keep an absolute bar at 1 or above. The tooltip shows the
 * same values.
 */
using System.Globalization;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Makes the song jump, repeat or wait at the end of a bar.</summary>
[LevelEventInfo(categories: [EventCategory.Gameplay])]
public sealed class LevelEvent_SetPlayStyle : LevelEvent_Base
{
    private int nextBar = 1;
    private bool relative = true;

    [
        JsonProperty,
        Dropdown(
            [
                nameof(PlayStyleChange.Normal),
                nameof(PlayStyleChange.Loop),
                nameof(PlayStyleChange.Prolong),
                nameof(PlayStyleChange.Immediately),
                nameof(PlayStyleChange.ExtraImmediately),
                nameof(PlayStyleChange.ProlongOneBar),
            ],
            multiline: true
        )
    ]
    public PlayStyleChange PlayStyle { get; set; } = PlayStyleChange.Normal;

    /// <summary>The bar to jump to, or by how many bars when the jump is relative.</summary>
    [JsonProperty(enableIfMethod: nameof(EnableNextBarIf))]
    public int NextBar
    {
        get => nextBar;
        set => nextBar = relative ? value : Math.Max(value, 1);
    }

    [JsonProperty(enableIfMethod: nameof(EnableNextBarIf)), Checkbox]
    public bool Relative
    {
        get => relative;
        set
        {
            // The flag must change first, because NextBar's setter reads it. Storing the bar again
            // then applies the limit: a relative -3 becomes bar 1 once Relative is false,
            // whichever of the two was set first.
            relative = value;
            NextBar = nextBar;
        }
    }

    public bool EnableNextBarIf() => PlayStyle != PlayStyleChange.Loop;

    public override string GetTooltipText()
    {
        // A relative bar shows its sign, as +2, -1 or +0; an absolute one is plain, as 5.
        var bar = Relative ? NextBar.ToString("+#;-#;+0", CultureInfo.InvariantCulture) : $"{NextBar}";
        return TooltipText.Lines(
            ZVString.GetEnumValue(PlayStyle),
            EnableNextBarIf() ? TooltipText.Named("editor.SetPlayStyle.nextBar", bar) : null
        );
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (Relative)
                game.currentLevel.SetNextBarRelative(NextBar);
            else
                game.currentLevel.SetNextBar(NextBar);
            conductor.SetPlayStyle(PlayStyle);
        });
}
