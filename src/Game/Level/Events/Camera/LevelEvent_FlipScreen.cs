/*
 * Sets the horizontal and vertical flip of each chosen room on the beat. Decode also accepts both
 * flags as one list.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Mirrors rooms.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.CamFX])]
public sealed class LevelEvent_FlipScreen : LevelEvent_Base
{
    [JsonProperty, FlipScreen]
    public bool flipX { get; set; } = true;

    [JsonProperty, DontShow]
    public bool flipY { get; set; }

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        var pair = fields["flip"];
        // The list is used unless both single fields are present: with only flipX given, "flip":
        // [false, true] still decides both values. It comes after base.Decode so that it wins.
        if (pair.Kind == JsonKind.List && !(fields.Has(nameof(flipX)) && fields.Has(nameof(flipY))))
        {
            flipX = pair[0].DecodeBool();
            flipY = pair[1].DecodeBool();
        }
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            foreach (var room in rooms)
            {
                Vfx.SetFlipScreenX(flipX, room);
                Vfx.SetFlipScreenY(flipY, room);
            }
        });
}
