/*
 * Each bar's number goes to FreezeLights, whose patterns reach the ward's lamps through two
 * callbacks, while the chart's calls drive afterimages that exist only once LoadBigAssets has run.
 */
namespace Zomvara;

/// <summary>"Wait for It" for shows: it is Zadi's room, his lamps run instead of the scoreboard, and Zir's hand shows each freeze.</summary>
public sealed class Level_FreezeshotBooth(ZVLevelData data) : LevelBase(data)
{
    private const int WardRoom = 2;
    private const int AfterimageRoom = 3;
    private const int AfterimageCount = 6;
    private static readonly Color cyan = new(0, 1, 1);

    /// <summary>
    /// Both callbacks look up the ward when they run, not when this is built; in a room without one
    /// they do nothing.
    /// </summary>
    private readonly LightChase lights = new(light => ward?.TurnOnLight(light), () => ward?.ToggleAllLights(false));
    private Afterimages afterimages = null!;

    private static ZVHoodieBoyWard? ward => game.rooms[WardRoom].zadiWard;

    public override IEnumerator<Wait> LoadBigAssets()
    {
        afterimages = Afterimages.Make(AfterimageCount, WardRoom, AfterimageRoom);
        // The colour is set only here, as SetAfterimageParams changes just the two times.
        afterimages.afterimageColor = cyan;
        yield return Wait.Frame;
    }

    /// <summary>
    /// Bar 7 has no pattern and gets sixteen dark steps; from bar 20 on nothing is scheduled.
    /// </summary>
    public override void actions() => FreezeLights.Play(lights, conductor.barNumber);

    [LevelCall]
    public void SetAfterimageParams(float pasteSeconds, float fadeSeconds)
    {
        afterimages.pasteIntervalSeconds = pasteSeconds;
        afterimages.fadeTimeSeconds = fadeSeconds;
    }

    [LevelCall]
    public void ToggleAfterimages(bool on) => afterimages.Toggle(on);

    [LevelCall]
    public void PasteCurrentFrame() => afterimages.PasteCurrentFrame();

    [LevelCall]
    public void EnterZirHand(float timeMult) => StoryStage.EnterZirHand(timeMult);
}
