/*
 * Stages the level from two sides: a table of bars drives the ward's lights and the player's
 * hands, while the LevelCall methods let the chart move the window, the boxes and the flying
 * files. LoadBigAssets fills the fields for ward, lights, window, boxes and particles, so it must
 * have run before a bar or a call uses them. Most calls only translate the chart's numbers, such
 * as percent, beats or a box index, and pass them on to the scrCareLess classes, which do the
 * work. The two running window tweens and the ward's night mode are kept here between calls.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Zadi is about to delete all 412 songs. His computer flies past, and somebody leaves a cocoa on the Cancel button.</summary>
public sealed class Level_CareLess(ZVLevelData data) : LevelBase(data)
{
    private const int FirstBarOfCascade = 3;

    /// <summary>From this bar on, the song's bars begin three beats later.</summary>
    private const int LateBar = 48;
    private const int LastBarOfCascade = 75;
    private const int HandsLeaveBar = 66;
    /// <summary>
    /// Both the rows and the spiral of files use this room, so changing it moves the two together.
    /// </summary>
    private const int RowsRoom = 2;
    private const float RowsY = -30;

    /// <summary>Files at the end of the list that may vanish.</summary>
    private const int FilesInDanger = 12;
    private const string lightPatternIntro = "101010101011101010101010";

    private readonly BarTable bars = new();
    private ZVHoodieBoyWard hoodieBoyWard = null!;
    private scrCareLessWindow careLessWindow = null!;
    private scrCareLessAlert careLessAlert1 = null!;
    private scrCareLessAlert careLessAlert2 = null!;
    private scrCareLessParticles careLessParticles = null!;
    private LightChase lights = null!;
    /// <summary>
    /// Scrolling and moving have a tween each, so the window can do both at once and a new call
    /// replaces only its own kind.
    /// </summary>
    private Tween? windowScrollTween;
    private Tween? windowMoveTween;
    /// <summary>
    /// Must match the mode last given to the ward, because ToggleHoodieBoyWardObjects picks its
    /// container by it.
    /// </summary>
    private bool currentlyNight = true;

    public override void Init()
    {
        // These lambdas read the fields when their bar comes, not now, so the table can be filled
        // while lights and hoodieBoyWard are still null.
        bars.At(1, () => lights.PlaySwung(lightPatternIntro));
        bars.At(2, () => game.handControllerOnTop.SetHandsInFront(inFront: false, beforeGameStart: false));
        bars.At(2, () => hoodieBoyWard.ToggleAllLights(on: true, flash: true));
        bars.At(2, 4, () => hoodieBoyWard.ToggleAllLights(on: false));
        // The lambda asks the conductor for the bar instead of using the loop's variable: all the
        // lambdas share that variable, and it stands at 76 once the loop is over. Bars 3 to 47
        // pass 0 to the cascade, bars 48 to 75 pass 3.
        for (var bar = FirstBarOfCascade; bar <= LastBarOfCascade; bar++)
            bars.At(bar, () => lights.PlayCascade(conductor.barNumber, conductor.barNumber < LateBar ? 0 : 3));
        bars.Before(HandsLeaveBar, () => game.handControllerOnTop.Show(false));
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        var (middleX, middleY) = (scrVfxControl.ZVWidth / 2, scrVfxControl.ZVHeight / 2);
        hoodieBoyWard = LoadLevelAsset<ZVHoodieBoyWard>();
        hoodieBoyWard.room = game.rooms[0];
        hoodieBoyWard.transform.x = 0;
        lights = new LightChase(hoodieBoyWard);
        game.rooms[RowsRoom].SetRowContainerY(RowsY);

        careLessWindow = Load<scrCareLessWindow>("Window");
        // Far above the picture, until the chart moves it.
        careLessWindow.transform.localPosition = new(middleX, scrVfxControl.ZVWidth * 1.5f, 0);
        careLessAlert1 = LoadAlert();
        careLessAlert2 = LoadAlert();
        careLessParticles = Load<scrCareLessParticles>("Particles");
        careLessParticles.rainSystem.transform.localPosition = new(middleX, scrVfxControl.ZVHeight + 8, 0);
        // Rooms lie side by side, RoomsXOffset apart, so the middle of room 2 is two offsets to
        // the right of the first room's middle.
        careLessParticles.spiralTrans.localPosition = new(middleX + RowsRoom * ZVRoom.RoomsXOffset, middleY, 0);
        // Nothing flies until the chart switches a system on.
        careLessParticles.ToggleAllSystemsActive(false);
        yield return Wait.Frame;

        // Sets only the height and hides the box; its place sideways comes from PlaceAlertInRoom.
        scrCareLessAlert LoadAlert()
        {
            var alert = Load<scrCareLessAlert>("Alert");
            alert.transform.y = middleY;
            alert.gameObject.SetActive(false);
            return alert;
        }

        // "Window" becomes the path ending in CareLess/CareLessWindow, the name under which
        // scrCareLessWindow registers its template. The two must stay alike.
        T Load<T>(string name)
            where T : Component => LoadLevelAsset("ZVHoodieBoyWard/CareLess/CareLess" + name).GetComponent<T>()!;
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    // The ward

    [LevelCall]
    public void ToggleLights(bool enableLights) => hoodieBoyWard.showLights = enableLights;

    /// <summary>
    /// Remembers the mode for ToggleHoodieBoyWardObjects, so when both change, this call has to
    /// come first.
    /// </summary>
    [LevelCall]
    public void SetWardMode(bool nightMode)
    {
        hoodieBoyWard.SetMode(nightMode);
        currentlyNight = nightMode;
    }

    /// <summary>
    /// Shows one container at most: at night, true turns the night objects on and the sunrise
    /// objects off, and false hides both.
    /// </summary>
    [LevelCall]
    public void ToggleHoodieBoyWardObjects(bool enableObj)
    {
        hoodieBoyWard.nightContainer.SetActive(enableObj && currentlyNight);
        hoodieBoyWard.sunriseContainer.SetActive(enableObj && !currentlyNight);
    }

    /// <summary>
    /// Changes the first row, or the first two with two players, and passes over a row that has no
    /// character.
    /// </summary>
    [LevelCall]
    public void ActivateGuitarMode()
    {
        foreach (var row in game.rows.Take(GC.twoPlayerMode ? 2 : 1))
        {
            if (row.ent?.character is not { } player)
                continue;
            player.neutralAnimName = "guitarNeutral";
            player.noHappy = player.noBeat = true;
        }
    }

    /// <summary>
    /// Does nothing when no ZVSamuraiWard is found.
    /// </summary>
    [LevelCall]
    public void MoveSamuraiVaseToBackground() => GameObject.FindComponent<ZVSamuraiWard>()?.SetVaseForeground(false);

    // The window

    [LevelCall]
    public void ScrollWindow(float targetPos, float durationBeats, string easeType)
    {
        // An unknown ease name leaves the window and its running tween as they are.
        if (!IsEase(easeType, out var ease))
            return;
        // The old scroll is completed, not just dropped, so the new one sets out from where the
        // old one was meant to end.
        windowScrollTween?.Kill(complete: true);
        windowScrollTween = careLessWindow.TweenScrollPos(targetPos, Seconds(durationBeats), ease);
    }

    /// <param name="targetX">In percent of the picture, like the height.</param>
    [LevelCall]
    public void MoveWindow(float targetX, float targetY, float durationBeats, string easeType)
    {
        if (!IsEase(easeType, out var ease))
            return;
        windowMoveTween?.Kill(complete: true);
        var place = careLessWindow.transform;
        // Only x and y come from the chart; the window keeps its own z.
        windowMoveTween = place.TweenLocalMove(ZVRoom.PlaceAt(targetX, targetY, z: place.z), Seconds(durationBeats), new() { ease = ease });
    }

    /// <summary>
    /// Each pass takes one file that is still there among the last 12. Asking for 20 makes 12
    /// passes, and passes that find none left do nothing; zero or less removes nothing.
    /// </summary>
    [LevelCall]
    public void RemoveFiles(int filesToRemove)
    {
        for (var i = 0; i < Math.Min(filesToRemove, FilesInDanger); i++)
            careLessWindow.RemoveRandomFileFromLast(FilesInDanger);
    }

    // The boxes

    [LevelCall]
    public void ToggleAlert(int box, bool toggle) => Alert(box).gameObject.SetActive(toggle);

    /// <summary>
    /// Moves the box sideways only, to the middle of the given room.
    /// </summary>
    [LevelCall]
    public void PlaceAlertInRoom(int box, int roomIndex) =>
        Alert(box).transform.x = ZVRoom.RoomsXOffset * roomIndex + scrVfxControl.ZVWidth / 2;

    [LevelCall]
    public void SetAlertButtons(int box, int mode, int type) => Alert(box).SetButtons(mode, type);

    [LevelCall]
    public void SetAlertWidth(int box, float width) => Alert(box).SetWidth(width);

    [LevelCall]
    public void SetAlertBox(int box, int type) => Alert(box).SetBox(type);

    // What flies about

    /// <summary>Where the swarms come from, in percent of the height.</summary>
    [LevelCall]
    public void SetSwarmPos(float upperY, float lowerY)
    {
        // The upper swarm starts 5 beyond the left edge and the lower one 5 beyond the right, so
        // files don't pop up inside the picture.
        var beyond = new Vector3(5, 0, 0);
        careLessParticles.upperSystem.transform.localPosition = ZVRoom.PlaceAt(0, upperY) - beyond;
        careLessParticles.lowerSystem.transform.localPosition = ZVRoom.PlaceAt(100, lowerY) + beyond;
    }

    [LevelCall]
    public void ToggleSwarm(bool toggle) => careLessParticles.ToggleSwarm(toggle);

    [LevelCall]
    public void ReplaceSwarmSprite(int index) => careLessParticles.ReplaceSwarmSprite(index);

    /// <summary>
    /// The duration is passed on as it is, unlike those of the window, which are given in beats and
    /// converted.
    /// </summary>
    [LevelCall]
    public void DropSwarm(float finalSpeed, float duration) => careLessParticles.DropSwarm(finalSpeed, duration);

    [LevelCall]
    public void ToggleIconRain(bool toggle) => careLessParticles.ToggleIconRain(toggle);

    /// <summary>
    /// Lets the files already falling finish their way, whereas ToggleIconRain(false) hides them at
    /// once.
    /// </summary>
    [LevelCall]
    public void DeactivateIconRain() => careLessParticles.DeactivateIconRain();

    [LevelCall]
    public void ToggleIconSpiral(bool toggle) => careLessParticles.ToggleIconSpiral(toggle);

    /// <summary>
    /// Box 0 is the first; any other number means the second.
    /// </summary>
    private scrCareLessAlert Alert(int box) => box == 0 ? careLessAlert1 : careLessAlert2;

    /// <summary>
    /// TryParse also accepts numbers, so the name is compared again: "1" may parse, but no ease is
    /// called "1", and it is turned down. Upper and lower case must match too.
    /// </summary>
    private static bool IsEase(string name, out Ease ease) => Enum.TryParse(name, out ease) && Enum.GetName(ease) == name;

    /// <summary>At the last tempo of the bar.</summary>
    private static float Seconds(float beats) => conductor.DurationBeatsToTime(50, beats);
}
