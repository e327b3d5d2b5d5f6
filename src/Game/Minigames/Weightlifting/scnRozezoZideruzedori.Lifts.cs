/*
 * Holds the chosen level, the course of an attempt and its scoring. Setting LevelIndex loads the
 * barbell and redraws what depends on the level. ResetGameplay then starts an attempt, which ends
 * either in SetLevelFailed, with a new start after a flash, or in ShowingScore, which works out
 * the rank, saves and unlocks. The setters of LevelIndex, gameState and ShowingScore do much more
 * than store a value, and their steps depend on each other's order. The last entry of levels is
 * the infinite mode, which has rounds and lives in place of a saved score. The Say methods put the
 * same events into words for narration.
 */
using Zomvara.RozezoZideruzedori;
using LiftLevel = Zomvara.RozezoZideruzedori.Level;

namespace Zomvara;

// Choosing levels, attempts and their results.
public sealed partial class scnRozezoZideruzedori
{
    private const int AnnouncerLines = 12;
    private const float SecondsUntilWhistle = 0.5f;
    private const float SecondsUntilAnnouncer = 0.8f;
    private const float AnnouncerVolume = 1.4f;

    /// <summary>How long everybody sees that she has done it, before somebody talks over her.</summary>
    private const float SecondsOfJoy = 1.9f;

    private static readonly Color infiniteScoreColor = new(1, 0.92156863f, 0.015686275f, 1);

    private static readonly NarrationActionName[] levelSelectActions =
    [
        NarrationActionName.ToSelect,
        NarrationActionName.ToNavigateHorizontal,
        NarrationActionName.ToExit,
    ];

    /// <summary>
    /// No level yet. With 0 here, the first choice of level 0 would look like no change and the
    /// setter would load nothing. Methods that index levels need a choice to have been made before.
    /// </summary>
    private int levelIndex = -1;
    private GameState state;
    /// <summary>
    /// Backs ShowingScore. Writing it directly would skip the camera, the scoring and the saving.
    /// </summary>
    private bool isShowingScore;

    /// <summary>The letter that the last result shows.</summary>
    private string lastRank = "-";

    // Choosing a level

    /// <summary>After the first endless run the saved index lies behind the last entry.</summary>
    private int UnlockedLevels => Math.Min(lastUnlockedLevelIndex + 1, levels.Length);

    public int LevelIndex
    {
        get => levelIndex;
        set
        {
            if (levelIndex == value)
                return;
            // The index is stored first, because the calls below read the current level. The
            // barbell is loaded before ShowLevelOnBoard, which ends by showing the loads on the
            // plates.
            levelIndex = Math.Clamp(value, 0, levels.Length - 1);
            stage.levelSelect.Choose(levelIndex);
            RefreshStatsDisplay();
            LoadBarbell();
            stage.levelSelect.SetWeights(isInfiniteMode ? null : levels[levelIndex]);
            // The infinite entry tints the plates as long as it is chosen, so any other level has
            // to make them white again.
            if (!isInfiniteMode)
                stage.TintPlates(Color.white);
            ShowLevelOnBoard(ZVString.Get("rozezoZideruzedori.level").Replace("[levelNumber]", (levelIndex + 1).ToString()));
        }
    }

    /// <summary>Goes to the next or last level. Returns false when there is none, or when it is locked.</summary>
    public bool ChangeLevel(int direction)
    {
        var target = LevelIndex + direction;
        // With 7 entries and a saved index of 3, target 4 is locked. Once the saved index is 7
        // nothing is locked, and the end of the list is guarded only by the test for the infinite
        // mode.
        var isLocked = target > lastUnlockedLevelIndex && lastUnlockedLevelIndex < levels.Length;
        if (target < 0 || isLocked || direction > 0 && isInfiniteMode)
            return false;
        LevelIndex = target;
        // Marks the level as announced. ResetGameplay compares against this, and would otherwise
        // describe the level a second time when it is entered.
        lastLevelPlayed = LevelIndex;
        SayCurrentLevel(screen == Screen.LevelSelect);
        PlayLevelDialogue();
        return true;
    }

    public void RefreshStatsDisplay() =>
        stage.levelSelect.RefreshStats(levels[LevelIndex], isInfiniteMode ? Persistence.GetBestInfiniteRound() : null);

    public void UpdateWeights()
    {
        // On the intro the outer collars are left alone, because FollowIntro starts their
        // animation there.
        if (screen != Screen.Intro)
        {
            stage.barbell.p1.UpdateOuterCollarPosition();
            stage.barbell.p2.UpdateOuterCollarPosition();
        }
        stage.barbell.p1.ShowLoad();
        stage.barbell.p2.ShowLoad();
    }

    public void UpdateChars() => stage.ShowCharacters(CurrentLevel);

    private void EnterLevelSelect()
    {
        // Clears what is left of the last attempt, so the bar lies on the floor with the plates of
        // the chosen level.
        LoadBarbell();
        UpdateWeights();
        stage.levelSelect.SetWeights(isInfiniteMode ? null : levels[LevelIndex]);
        stage.levelSelect.StartInfiniteWeightAnimation(
            c => TintChosenPlates(stage.barbell.p2, c),
            c => TintChosenPlates(stage.barbell.p1, c)
        );
        RefreshStatsDisplay();
        stage.levelSelect.ShowUnlocked(levels, lastUnlockedLevelIndex);
        stage.levelSelect.ShowTotal(finishedCampaign ? CalculateFinalScore() : null);
        var title = ZVString.Get("rozezoZideruzedori.selectLevel");
        // TotalScore is read after ShowTotal has set or cleared it. Before the campaign is
        // finished ShowTotal gets null.
        if (stage.levelSelect.TotalScore is { } total)
            title += Narration.ShortPause + total;
        Narration.Set(title, LevelIndex + 1, UnlockedLevels, ElementType.HorizontalList);
        SayCurrentLevel(levelSelect: true);
        // Comes last because it blocks the input that Enter has just allowed, until the camera is
        // nearly back on the floor.
        ShowGameplayScreen(show: false, showingScore: false);
    }

    /// <summary>The plates of the infinite entry change their colours while it is chosen.</summary>
    private void TintChosenPlates(WeightView side, Color color)
    {
        if (isInfiniteMode && screen == Screen.LevelSelect)
            side.Tint(color);
    }

    /// <summary>
    /// The push multiplier falls as the tempo of an infinite round rises, and is 1 in the other
    /// levels. CalculateSpeedScore uses the same multiplier, so it must stay unchanged until the
    /// result is worked out. Call this again whenever the level or the round's tempo changes.
    /// </summary>
    private void LoadBarbell()
    {
        Barbell.Reset();
        Barbell.Load(CurrentLevel.player1Weight, CurrentLevel.player2Weight);
        Barbell.pushMultiplier = isInfiniteMode ? LiftScores.MetronomeBPM / infinite.infiniteModeEffectiveBpm : 1;
    }

    private void ShowLevelOnBoard(string words)
    {
        stage.board.SetLevel(words, CurrentLevel.player1Weight, CurrentLevel.player2Weight);
        stage.PlaceWeightTexts(CurrentLevel);
        UpdateWeights();
        UpdateChars();
    }

    // An attempt

    public GameState gameState
    {
        get => state;
        set
        {
            // Setting the same state again is harmless: it doesn't restart the crowd or the board.
            // SetPaused and OnEnterGameplayScreen both rely on that when they set Playing one
            // after the other.
            if (state == value)
                return;
            // Read before the state is overwritten. Only a start after a lost lift begins a new
            // bar of the metronome; coming out of a pause doesn't.
            var wasLost = state == GameState.NoLift;
            state = value;
            if (isInfiniteMode)
                ShowLivesIndicators(maximized: value == GameState.Playing);
            else
                ShowPlayerIndicators(maximized: value == GameState.Playing);
            // The board is given the failure as it is now. SetLevelFailed therefore keeps it set
            // until NoLift is shown, and StartAgain clears it before Playing.
            stage.board.Show(value, failure);
            if (value == GameState.GoodLift)
                stage.crowd.Play(stage.crowd.win);
            else if (value == GameState.NoLift)
                stage.crowd.Play(stage.crowd.lose);
            else if (value == GameState.Playing)
            {
                if (wasLost)
                    metronome.StartBar();
                stage.crowd.Play(stage.crowd.neutral);
            }
        }
    }

    /// <summary>
    /// Starts an attempt from the floor. A level not announced yet is described, gets its dialogue
    /// and begins with the metronome off. On a repeat those are left out, and the whistle blows if
    /// the caller wants it.
    /// </summary>
    public void ResetGameplay(bool playWhistle)
    {
        gameState = GameState.Playing;
        LoadBarbell();
        StartAmbience();
        if (LevelIndex != lastLevelPlayed)
        {
            if (LevelIndex == 0)
                Narration.Say(ZVString.Get("RozezoZideruzedori.desc1"), NarrationCategory.Description);
            SayCurrentLevel(levelSelect: false);
            PlayLevelDialogue();
            Metronome = false;
        }
        else if (playWhistle)
            PlayWhistleSound();
        // Only after the comparison above, or no level would ever count as new.
        lastLevelPlayed = LevelIndex;
        stage.announcerCaption.gameObject.SetActive(false);
    }

    /// <summary>On the newest level somebody says something first. The whistle follows.</summary>
    public void PlayLevelDialogue()
    {
        // A level below the newest unlocked one has been won before, so it has nothing new to say.
        // The screen is tested because ChangeLevel also calls this while somebody only browses.
        if (LevelIndex < lastUnlockedLevelIndex || screen != Screen.Gameplay)
            return;
        var knot = "level" + LevelIndex;
        if (!HasKnot(inGameInk, knot))
            return;
        LiftingStage.PlaceDialogue(inGameInk);
        // Two talks follow each other: for level 3 the knot level3 and then level3_0 beside the
        // hall. Where the second doesn't exist or can't be shown, RunOutGame calls EndTalk at
        // once, so the whistle still comes.
        inGameInk.Run(knot, () => RunOutGame(knot + "_0", EndTalk));

        void EndTalk()
        {
            // The help key spoke of the talk's keys.
            SetLiftInstructions();
            PlayWhistleSound();
        }
    }

    public void PlayWhistleSound() => Tween.Call(SecondsUntilWhistle, () => RWPlaySound("sndSportsWhistle"), new() { target = this });

    /// <summary>
    /// Runs once for each failure. It shows the lost lift for a second, then flashes, and
    /// StartAgain works behind the covered picture. The life is taken off before that, so isRunOver
    /// is asked with the new count.
    /// </summary>
    public void SetLevelFailed()
    {
        metronome.ClearMetronomeSounds();
        RWPlaySound(DogMode ? "sndDogCry" : "sndCrowdAww");
        canReceiveInput = false;
        gameState = GameState.NoLift;
        if (isInfiniteMode)
        {
            infinite.infiniteModeCurrentLives--;
            UpdateInfiniteModeLivesUI();
        }
        Tween.Call(1, () => Flash(StartAgain), new() { target = this });

        void StartAgain()
        {
            // Must be cleared before input is allowed, because FollowGameplay would take a failure
            // that is still set for a new one.
            failure = Failure.None;
            canReceiveInput = true;
            if (!isRunOver)
            {
                ResetGameplay(playWhistle: true);
                return;
            }
            // The run's best round is saved before the result is shown, because ShowStats reads it
            // back.
            SaveBestRound();
            ShowingScore = true;
        }
    }

    // The result

    /// <summary>Shows the result of a lift over the hall, or goes back to the floor.</summary>
    public bool ShowingScore
    {
        get => isShowingScore;
        // There is no test for an unchanged value: false moves the camera and blocks the input
        // again, and true scores and saves again. Set true only once per attempt, and right when
        // it ends, because the scores are measured up to Time.time.
        set
        {
            isShowingScore = value;
            ShowGameplayScreen(value, value);
            stage.lifter.FreeHands(value);
            if (!value)
                return;
            Metronome = false;
            gameState = GameState.GoodLift;
            // The result also appears when the last life of an infinite run is gone. Then the
            // speed is 0, the rank is F, no round is won and the crowd is disappointed.
            var isLift = !isRunOver;
            if (!isLift)
                stage.board.ShowNoLiftOverStats();
            // Consistency and speed are written before lastScore is read for the rank.
            CalculateConsistencyScore();
            LiftLevel.lastSpeed = isLift ? CalculateSpeedScore() : 0;
            lastRank = isLift ? LiftLevel.GetRank(LiftLevel.lastScore) : "F";
            if (!isInfiniteMode)
                CurrentLevel.Save();
            else if (isLift)
                WinRound(lastRank);
            // Follows ShowGameplayScreen, whose planned release of the input it cancels when
            // somebody is about to speak. It also comes before SaveCurrentSlot, so the unlocked
            // level is part of the same save.
            UnlockNextLevel();
            if (finishedCampaign)
                SaveFinalScore();
            Persistence.SaveCurrentSlot();
            ShowStats();
            if (isLift)
                RWPlaySound("sndCrowdCheer");
            RWPlaySound("sndSportsBell");
            Narration.Say(ZVString.Get("rozezoZideruzedori." + (isLift ? "goodLift" : "noLift")), NarrationCategory.Notification);
            // After an S the announcer speaks first, and his line says the rank when it is over.
            // Saying it here too would talk over him.
            if (lastRank == "S")
                PlayRandomAnnouncerLine();
            else
                SayCurrentRank(levelSelect: false);
            stage.crowd.Play(isLift ? stage.crowd.win : stage.crowd.lose);
        }
    }

    public void CalculateConsistencyScore()
    {
        var first = FirstPress(Log.Info);
        LiftLevel.lastConsistencyP1 = Consistency(Barbell.p1Weight);
        LiftLevel.lastConsistencyP2 = Consistency(Barbell.p2Weight);

        int Consistency(Weight weight) =>
            Math.Clamp(weight.CalculateConsistency(first, Time.time), LiftScores.consistencyScoreMin, LiftScores.consistencyScoreMax);
    }

    public int CalculateSpeedScore() =>
        LiftScores.Speed(
            Time.time - FirstPress(printe),
            CurrentLevel.player1Weight,
            CurrentLevel.player2Weight,
            isInfiniteMode ? infinite.infiniteModeEffectiveBpm : CurrentLevel.bpm,
            Barbell.pushMultiplier
        );

    /// <summary>The sum of the best scores of all levels.</summary>
    public int CalculateFinalScore()
    {
        var sum = 0;
        // Stops before the last entry, because the infinite mode counts rounds and not points.
        // With 7 entries the scores 0 to 5 are added.
        for (var i = 0; i < levels.Length - 1; i++)
            sum += Persistence.GetRozezoZideruzedoriScore(i);
        return sum;
    }

    public static Rank GetFinalRank(int score) => HighScores.GetFinalRank(score);

    public void ResetProgress()
    {
        lastUnlockedLevelIndex = 0;
        LevelIndex = 0;
        shouldShowEnding = false;
        Persistence.SetRozezoZideruzedoriLastLevelUnlocked(0);
        // The infinite entry is left out here, since its record is the best round, which is set to
        // 0 separately below. The slot is saved last, when all of it has been changed.
        foreach (var level in levels[..^1])
            level.Reset();
        Persistence.SetRozezoZideruzedoriBestInfiniteRound(0);
        Persistence.SaveCurrentSlot();
    }

    public void PlayRandomAnnouncerLine()
    {
        // The list is refilled only when it is empty, so each line is heard once before any comes
        // back. The numbers get three digits, 7 becoming 007, because they are part of the names
        // of the sound and the text.
        if (announcerLines.Count == 0)
        {
            for (var i = 1; i <= AnnouncerLines; i++)
                announcerLines.Add(i.ToString("000"));
            RXRandom.Shuffle(announcerLines);
        }
        // Taken from the end, which moves no other entries.
        var id = announcerLines[^1];
        announcerLines.RemoveAt(announcerLines.Count - 1);
        Tween.Call(
            SecondsUntilAnnouncer,
            () =>
            {
                var source = RWPlaySound("sndSportsAnnouncer-" + id, AnnouncerVolume);
                MenuWords.Set(stage.announcerWords, ZVString.Get("rozezoZideruzedori.announcer" + id));
                stage.announcerCaption.gameObject.SetActive(true);
                Tween.Call(
                    (source?.clip?.Length ?? 0) + 1,
                    () =>
                    {
                        stage.announcerCaption.gameObject.SetActive(false);
                        SayCurrentRank(levelSelect: false);
                    },
                    new() { target = stage.announcerCaption }
                );
            },
            new() { target = stage.announcerCaption }
        );
    }

    /// <summary>
    /// Without any recorded press it returns 0, so the time is then measured from the start of the
    /// clock. The caller chooses where the note about it is logged.
    /// </summary>
    private double FirstPress(Action<string> log)
    {
        if (Barbell.FirstPress is { } first)
            return first;
        log($"cheat code used: {Barbell.p1Weight.hitTimes.Count}, {Barbell.p2Weight.hitTimes.Count}");
        return 0;
    }

    private void UnlockNextLevel()
    {
        // Winning level 2 when 2 is the newest saves 3, while winning level 1 then changes
        // nothing. After the infinite entry the index becomes levels.Length, one past the end,
        // which ChangeLevel and UnlockedLevels allow for.
        var next = LevelIndex + 1;
        if (next > levels.Length || next <= lastUnlockedLevelIndex)
            return;
        lastUnlockedLevelIndex = next;
        Persistence.SetRozezoZideruzedoriLastLevelUnlocked(next);
        shouldAdvanceLevel = true;
        var knot = $"level{LevelIndex}complete";
        if (!isDesktop || !HasKnot(outGameInk, knot))
            return;
        // Keeps a press from leaving the result before the dialogue has begun. The delayed call
        // must allow input again, since this also cancels the release planned by the camera's
        // move.
        canReceiveInput = false;
        Tween.Call(
            SecondsOfJoy,
            () =>
            {
                canReceiveInput = true;
                RunOutGame(knot, onEnd: null);
            },
            new() { target = this }
        );
    }

    private void SaveFinalScore()
    {
        const Zomvara.Level StoryLevel = Zomvara.Level.RozezoZideruzedori;
        // Read before the new rank overwrites it, or the comparison below could never find an
        // improvement. In infinite mode the ending is due whether or not the rank rose.
        var stored = Persistence.GetLevelRank(StoryLevel);
        var total = CalculateFinalScore();
        var rank = GetFinalRank(total);
        Persistence.SetLevelScore(StoryLevel, total);
        Persistence.SetLevelRank(StoryLevel, rank);
        if ((int)stored < rank || isInfiniteMode)
            shouldShowEnding = true;
    }

    private void ShowStats()
    {
        // A best round of 0 means there is none yet, and the line stays empty.
        var bestRound = Persistence.GetBestInfiniteRound();
        var words = ZVString.Get("rozezoZideruzedori.score").Replace("[score]", LiftLevel.lastScore.ToString());
        if (isInfiniteMode)
            words =
                bestRound == 0 ? "" : ZVString.Get("rozezoZideruzedori.bestInfiniteRound").Replace("[roundNumber]", bestRound.ToString());
        stage.board.ShowStats(lastRank, words, isInfiniteMode ? infiniteScoreColor : Color.white);
    }

    // What is told to players who don't see the screen

    public void SayCurrentLevel(bool levelSelect)
    {
        // The long form is used for the first level only, and not while browsing, where the next
        // level may follow quickly.
        var weights = WeightsInWords(isLong: !levelSelect && LevelIndex == 0);
        var level = ZVString.Get("rozezoZideruzedori.level").Replace("[levelNumber]", (LevelIndex + 1).ToString());
        SayAboutLevel(
            level + Narration.ShortPause + weights,
            levelSelect ? NarrationCategory.Navigation : NarrationCategory.Description,
            flipQueue: false
        );
        if (levelSelect)
        {
            SayCurrentRank(levelSelect: true);
            Narration.SetInstructions("", levelSelectActions);
        }
        else
            SetLiftInstructions();
    }

    /// <summary>What the help key says during a lift. The pause has keys of its own.</summary>
    private void SetLiftInstructions() =>
        Narration.SetInstructions(
            WeightsInWords(isLong: LevelIndex == 0) + Narration.ShortPause + ZVString.Get("narration.rozezoZideruzedori.gameInstruction"),
            NarrationActionName.ToExit
        );

    private string WeightsInWords(bool isLong) =>
        ZVString
            .Get("narration.rozezoZideruzedori." + (isLong ? "weightsLong" : "weights"))
            .Replace("[leftWeight]", (CurrentLevel.player2Weight * 10).ToString())
            .Replace("[rightWeight]", (CurrentLevel.player1Weight * 10).ToString());

    public void SayCurrentRank(bool levelSelect)
    {
        var level = levels[LevelIndex];
        // While browsing, the rank comes from the saved score. After a lift lastRank is used,
        // because a run that is over has an F that wasn't worked out from the points.
        var score = levelSelect ? level.score : LiftLevel.lastScore;
        var letter = levelSelect ? LiftLevel.GetRank(score) : lastRank;
        var rank = ZVString
            .Get("narration.rank")
            .Replace("[rank]", ZVString.Get("narration.rank." + (letter == "-" ? nameof(Rank.NotFinished) : letter)));
        if (levelSelect)
        {
            var points = ZVString.Get("rozezoZideruzedori.score").Replace("[score]", score.ToString());
            // Follows the level's own announcement from SayCurrentLevel, so the queue behaviour is
            // flipped for this second message of the same category.
            SayAboutLevel(rank + Narration.ShortPause + points, NarrationCategory.Navigation, flipQueue: true, levelSelectActions);
            return;
        }
        Narration.Say(
            Percent("speedPercent", LiftLevel.lastSpeed)
                + Narration.ShortPause
                + Percent("zodiriPercent", LiftLevel.lastConsistency)
                + Narration.ShortPause
                + rank,
            NarrationCategory.Notification
        );

        static string Percent(string key, int value) =>
            ZVString.Get("narration.rozezoZideruzedori." + key).Replace("[percent]", value.ToString());
    }

    private void SayAboutLevel(string speech, NarrationCategory category, bool flipQueue, params NarrationActionName[] actions) =>
        Narration.Say(
            speech,
            category,
            LevelIndex + 1,
            UnlockedLevels,
            ElementType.SelectableEntity,
            flipCategoryQueueBehaviour: flipQueue,
            actions: actions
        );

    /// <summary>
    /// An ink without a story counts as having no knot, so callers skip the dialogue.
    /// </summary>
    private static bool HasKnot(ZVInk ink, string knot) => ink.story?.HasPath(knot) == true;

    /// <summary>Runs a dialogue beside the hall, where there is one.</summary>
    private void RunOutGame(string knot, Action? onEnd)
    {
        if (isDesktop && HasKnot(outGameInk, knot))
        {
            outGameInk.Run(knot, onEnd);
            return;
        }
        // Callers continue in onEnd, so it has to run even when there is nothing to say.
        onEnd?.Invoke();
    }
}
