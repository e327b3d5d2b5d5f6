/*
 * Runs a one-page level menu whose row, plates, light and pan all follow the selected entry.
 * OnStart counts the ranks, builds the row with its locks and ends by calling Select, which brings
 * the stage into line with an index. OnFrame then turns presses into a new selection, a step back
 * or Open. Open either starts an entry directly or shows it on the heart monitor, which calls back
 * through IDetailsOwner. While the monitor is visible the selection stands still, so row.entry
 * remains the entry it was opened for.
 */
namespace Zomvara;

/// <summary>
/// The only menu of a demo: its levels stand on the stage, some of them only after others were played well. No menu leads here:
/// "--scene scnDemoLevels" does.
/// </summary>
public sealed class scnDemoLevels : ShowMenu, IDetailsOwner
{
    private const int PassedForArtExercise = 4;
    private const int PerfectedForGirlfriend = 2;
    private const int PerfectedForOp10No4 = 5;
    private const float SecretLeftX = -259;
    private const float SecretRightX = 553;
    private const float PanSeconds = 0.7f;
    private const int DetailsOrder = 5;
    private const float UsualLight = 0.5f;
    private const float LightSeconds = 0.5f;

    /// <summary>
    /// An entry with a last number stands beside the stage at that x: it gets a plate of its own,
    /// and Select pans to it. The others share one plate and the middle of the stage.
    /// </summary>
    public static readonly ShowEntry[] levels1p =
    [
        new(nameof(Level.OrientalInsomniac), "medium", Character.SamuraiBoss),
        new(nameof(Level.Boss2), "hard", Character.Barista),
        new(nameof(Level.Diduza), "hard", Character.MrsRizodovoz),
        new(nameof(Level.InsomniacHard), "harder", Character.SamuraiBossAlt),
        new(ShowEntry.MyFutureGirlfriend, "hard", Character.Girl, SecretRightX),
        new(ShowEntry.Op10No4, "easiest", Character.Owl, SecretLeftX),
        new(ShowEntry.ArtExercise, "easy", Character.Lune),
        new(ShowEntry.SleevePaint, "sleevePaint", Character.Zir),
    ];

    public HeartMonitor heartMonitor = null!;
    private LevelRow row = null!;
    private StagePlate plate = null!;
    private StagePlate[] secretPlates = [];

    protected override LevelRow developersRow => row;
    protected override bool findsLessons => false;

    /// <summary>
    /// Both counts go over the whole list, including entries that are still locked.
    /// </summary>
    private static int PassedLevelsFromList => levels1p.Count(static e => e.Rank.passed);
    private static int PerfectedLevelsFromList => levels1p.Count(static e => e.Rank.perfected);

    internal static void Register() =>
        Scenes.Register(
            GC.SceneDemoLevels,
            static () =>
            {
                var scene = MakeScene<scnDemoLevels>(GC.SceneDemoLevels);
                // OnStart makes the scene the owner of this monitor, so it has to be assigned
                // before then.
                scene.heartMonitor = HeartMonitor.Make(MenuStage.MakeCanvas(scene, "Details", DetailsOrder).transform);
            }
        );

    protected override void OnCreate()
    {
        base.OnCreate();
        currentLevelSelect = GC.SceneDemoLevels;
        scnGame.levelSpeed = GC.NormalLevelSpeed;
    }

    protected override void OnStart()
    {
        base.OnStart();
        var page = stage.AddPage("OnePlayer");
        // Counted once, so the locks keep the state the scene started with. With three levels
        // passed the test for ArtExercise is true and it stays hidden; with four it appears.
        var (passed, perfected) = (PassedLevelsFromList, PerfectedLevelsFromList);
        row = new LevelRow(
            page,
            "Level1P_",
            levels1p,
            entry =>
                entry.Id switch
                {
                    ShowEntry.ArtExercise => passed < PassedForArtExercise,
                    ShowEntry.MyFutureGirlfriend => perfected < PerfectedForGirlfriend,
                    ShowEntry.Op10No4 => perfected < PerfectedForOp10No4,
                    _ => false,
                }
        );
        plate = StagePlate.Make(page.words, "LevelDescription1P");
        // Made before the first Select and OnFrame. Their words are written here once, as Select
        // rewrites only the shared plate.
        secretPlates = [.. levels1p.Where(static e => e.AsideX is not null).Select(e => MakeSecretPlate(page, e))];
        heartMonitor.owner = this;
        stage.FadeFrom(Color.black, 2);
        conductor.SetBPM(88);
        conductor.PlaySong("sndTutorial", ZVUtils.GetMixerGroup(MixerPath.MenuMusic));
        // A visitor who returns from the sleeve scenes finds that entry selected again; otherwise
        // the first one is. Zero seconds puts the stage there without a visible pan.
        Select(lastSceneName is GC.SceneSleevePaint or GC.SceneZirDesktop ? row.IndexOf(ShowEntry.SleevePaint) : 0, panSeconds: 0);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The plates are updated before the transition check, so they keep making room for the
        // monitor during a transition too.
        plate.gameObject.SetActive(!heartMonitor.visible);
        foreach (var secret in secretPlates)
            secret.gameObject.SetActive(!heartMonitor.visible && row.entry.AsideX is not null);
        if (isTransitioning)
            return;
        if (ZVInput.anyPlayerPress)
            PlayHammerSound(MixerPath.Interface);
        // Handled before the monitor check below, because cancel is also what closes the monitor.
        if (ZVInput.cancelPress)
        {
            GoBack();
            return;
        }
        scrVfxControl.CheckKeyComboForResolutionChange();
        if (heartMonitor.visible)
            return;
        if (ZVInput.anyPlayerPress)
            Open(row.entry);
        else if (ZVInput.leftPress || ZVInput.rightPress)
        {
            // This moves row.selected itself; Select is then given the index the row already holds
            // and updates plate, light and pan.
            SelectNeighbour(row);
            Select(row.selected, PanSeconds);
        }
    }

    /// <summary>The chart names the level itself, but the selected one may begin with a lesson.</summary>
    void IDetailsOwner.GoToLevel(string level) => GoToLevelTrigger(row.entry);

    void IDetailsOwner.CloseDetails() => heartMonitor.Hide();

    string IDetailsOwner.QuoteOf(Level level) => "";

    /// <summary>
    /// The first level is preceded by a lesson that depends on the number of players: Tutorial_1
    /// for two, Intro for one.
    /// </summary>
    protected override string FirstPartOf(string level) =>
        level == nameof(Level.OrientalInsomniac) ? (GC.twoPlayerMode ? Level.Tutorial_1 : Level.Intro).ToString() : base.FirstPartOf(level);

    public static string GetRankDescriptionForLevel(ShowEntry entry)
    {
        // An entry without a level has no rank to tell. The S rank is tested before passed, so it
        // gets the word for perfect and not the one for completed.
        if (entry.Level == Level.None)
            return "";
        if (entry.Rank == Rank.S)
            return ZVString.Get("levelSelect.perfect");
        return ZVString.Get(entry.Rank.passed ? "levelSelect.completed" : "levelSelect.incomplete");
    }

    private static StagePlate MakeSecretPlate(ShowPage page, ShowEntry entry)
    {
        // AsideX must not be null here; OnStart passes only entries that have one.
        var made = StagePlate.Make(page.words, "LevelDescription1P_" + entry.Id, entry.AsideX!.Value);
        made.Show(entry.Text, GetRankDescriptionForLevel(entry));
        return made;
    }

    private void Select(int index, float panSeconds)
    {
        // The index is set first, because person and entry, read below, follow it.
        row.selected = index;
        row.Paint();
        stage.focus = row.person.transform;
        // Only the girl behind the curtains stands in full light.
        stage.FadeLight(row.entry.Id == ShowEntry.MyFutureGirlfriend ? 1 : UsualLight, LightSeconds);
        var aside = row.entry.AsideX;
        if (aside is null)
            plate.Show(row.entry.Text, GetRankDescriptionForLevel(row.entry));
        // AsideX is where the person stands, so half the stage width is taken off to bring them to
        // the middle. Without it the stage returns to 0.
        stage.PanTo(aside is { } x ? x - MenuStage.Width / 2 : 0, 0, panSeconds, Ease.OutCubic);
    }

    /// <summary>
    /// Cancel undoes one layer at a time. It is ignored once the monitor is on its way to a level,
    /// closes the monitor if that is open, and only otherwise leaves for the main menu behind the
    /// blind. Setting isTransitioning stops further input meanwhile.
    /// </summary>
    private void GoBack()
    {
        if (heartMonitor.goingToLevel)
            return;
        if (heartMonitor.visible)
        {
            heartMonitor.Hide();
            ZVInput.NoteNewMenu();
            return;
        }
        isTransitioning = true;
        scnMenu.doBarTransitionOnStart = !isBooth;
        stage.blind.Show(GoToMainMenu);
    }

    private void Open(ShowEntry entry)
    {
        // Entries that are scenes and not levels have nothing for the monitor to show.
        if (entry.Level == Level.None)
        {
            GoToLevelTrigger(entry);
            return;
        }
        // Only one difficulty is put into the levels below: Hard for InsomniacHard and Normal for
        // the rest, matching the difficulty the monitor is opened with.
        var isHard = entry.Level == Level.InsomniacHard;
        var difficulty = isHard ? Difficulty.Hard : Difficulty.Normal;
        // Without metadata or portraits for the level, the person on the stage serves as the
        // portrait.
        var portraits = GC.levelMetadata.GetValueOrDefault(entry.Level)?.portraits ?? [entry.Who];
        heartMonitor.Show(
            new SelectableCharacter
            {
                id = entry.Id,
                charactersNormal = [entry.Who],
                portraitsNormal = portraits,
                portraitsHard = portraits,
                levelType = entry.AsideX is null && entry.Id != ShowEntry.ArtExercise ? LevelType.Boss : LevelType.Regular,
                bpmNormal = 100,
                bpmHard = 150,
                levels = new() { [difficulty] = entry.Level },
            },
            LevelSpeed.Normal,
            difficulty,
            entry.Id == ShowEntry.MyFutureGirlfriend ? LevelPlayMode.TwoPlayerOnly : LevelPlayMode.BothModes
        );
    }
}
