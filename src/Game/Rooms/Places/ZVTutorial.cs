/*
 * Builds the room of the lessons and keeps its notes drifting. Register's build step runs Furnish,
 * which makes the layers and hands the calendar's pictures to SevenThings, and OnStart then sets
 * the notes moving.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>The room of the lessons: seven days of a calendar count the beats, and notes drift over the wall without end.</summary>
public sealed class ZVTutorial : ZVBase
{
    private const float Way = 40;
    private const int Days = 7;
    private const int SwingFrames = 8;

    public Transform notesTr = null!;
    public SheetSprite notes = null!;

    public void SetNotesColor(Color color) => notes.overlayColor = color;

    protected override void OnStart()
    {
        base.OnStart();
        // Each loop jumps from (40, 40) back to here, so the picture of the notes has to look the
        // same when shifted by 80 units both ways.
        notesTr.localPosition = new Vector3(-Way, -Way, 0);
        notesTr.TweenLocalMove(new Vector3(Way, Way, 0), 1, new() { ease = Ease.Linear, loops = -1 });
    }

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVTutorial>(),
            static root =>
            {
                var place = new PlaceBuilder(root, scrVfxControl.ZVWidth / 2);
                root.AddComponent<ZVTutorial>(room => room.Furnish(place));
            }
        );

    private void Furnish(PlaceBuilder place)
    {
        place.Layer("Tutorial_Ground");
        notesTr = place.Group("Notes");
        notes = place.Layer("Tutorial_Notes", notesTr);
        place.Layer("Tutorial_Room");
        var days = place.Group("Calendar");
        // Kept in the order of the days, so index 0 holds "Tutorial_Beat1".
        var things = Enumerable.Range(1, Days).Select(day => place.Layer($"Tutorial_Beat{day}", days)).ToArray<SpriteRenderer>();
        days.gameObject.AddComponent<SevenThings>(s => s.things = things);
        // The list goes out to picture 4 and back to 1, so it repeats without a double. Its length
        // must match SwingFrames for a beat to hold one whole swing.
        place.Nodding("Tutorial_Metronome", perBeat: SwingFrames, frames: [0, 1, 2, 3, 4, 3, 2, 1]);
    }
}
