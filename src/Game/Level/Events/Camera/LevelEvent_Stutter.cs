/*
 * Makes rooms repeat a stretch of what they showed, or ends such a repeat. Decode calls Validate
 * to bring the values into range, Prepare switches on the stutter of each room, and Run hands it
 * the beats. Those are passed counted from 0, while the event counts from 1.
 */
using Zomvara;

namespace ZVLevelEditor;

public enum StutterAction
{
    Add,
    Cancel,
}

/// <summary>Repeats what rooms showed during a short part of the bar.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRooms, categories: [EventCategory.VisualFX])]
public sealed class LevelEvent_Stutter : LevelEvent_Base
{
    [JsonProperty, ToggleGroup]
    public StutterAction action { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableIfAdd)), FloatInfo(1)]
    public float sourceBeat { get; set; } = 1;

    [JsonProperty(enableIfMethod: nameof(EnableIfAdd)), FloatInfo(0), InputField("beats")]
    public float length { get; set; } = 1;

    [JsonProperty(enableIfMethod: nameof(EnableIfAdd)), IntInfo(1)]
    public int loops { get; set; } = 1;

    public bool EnableIfAdd() => action == StutterAction.Add;

    public override string GetTooltipText() =>
        action == StutterAction.Cancel
            ? ZVString.GetEnumValue(action)
            : TooltipText.Lines(
                TooltipText.Named("editor.Stutter.sourceBeat", sourceBeat),
                TooltipText.Named("editor.Stutter.length", length),
                TooltipText.Named("editor.Stutter.loops", loops)
            );

    protected override void Decode(EventFields fields)
    {
        // Must come first, since Validate needs the beat that is read here.
        base.Decode(fields);
        Validate();
    }

    /// <summary>The part to repeat ends no later than the event's own beat.</summary>
    public void Validate()
    {
        // On beat 5, a source beat of 6 becomes 5. The beat must be at least 1, because Math.Clamp
        // throws when its upper limit is below the lower one. The length is not shortened here.
        sourceBeat = Math.Clamp(sourceBeat, 1, beat);
        // Zero, negative and NaN lengths all become 1.
        if (!(length > 0))
            length = 1;
        loops = Math.Max(loops, 1);
    }

    /// <summary>
    /// This is no iterator itself, so the loop runs at the call and not at the first step of the
    /// result.
    /// </summary>
    public override IEnumerator<Wait> Prepare()
    {
        foreach (var room in rooms)
            game.rooms[room].stutter.enabled = true;
        return base.Prepare();
    }

    /// <summary>Recording frames begins on the source beat, so this runs before the event's own beat.</summary>
    public override void Run()
    {
        // Called directly and not through RunOnBeat; the stutter gets the beats and not a delayed
        // call.
        foreach (var room in rooms)
        {
            var stutter = game.rooms[room].stutter;
            if (action == StutterAction.Add)
                stutter.AddStutter(beat - 1, sourceBeat - 1, length, loops, stack: false, 1);
            else
                stutter.EndStutterOnBeat(beat - 1);
        }
    }
}
