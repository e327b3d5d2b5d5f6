/*
 * Reads and writes story progress as values under text keys in the PlayerPrefsJson of a save slot.
 * Nearly all accessors go through currentSlot, which follows currentSlotIndex, so the right slot
 * must be chosen before they are called. Plain setters only change the value; SetLevelRank and
 * SetCustomLevelRank also save, and other callers need SaveCurrentSlot or a similar call. RankKey,
 * ScoreKey and GetCustomLevelKey build the keys of ranks and scores, and IsBetterProgress
 * recognises the same keys by their beginnings and endings. Ranks of custom levels go to
 * generalPrefs instead of a slot.
 */
using System.Globalization;

namespace Zomvara;

// The story of the slot that is played: ranks, scores and what was seen.
public static partial class Persistence
{
    /// <summary>
    /// GetCustomLevelKey writes this prefix and IsCustomLevelRank tests for it. Changing it would
    /// also leave ranks stored under the old prefix unfound.
    /// </summary>
    private const string CustomLevelPrefix = "CustomLevel_";
    /// <summary>
    /// Besides building keys, this ending tells IsBetterProgress which values are ranks and
    /// DeleteRankLevelData which keys to remove.
    /// </summary>
    private const string RankSuffix = "_rank";
    private const string ScoreSuffix = "_score";

    /// <summary>The best time of the tapping game, in seconds. 0 means none.</summary>
    private const string TappingTimeKey = "vevuvur_score";
    /// <summary>
    /// The accessors further down spell this beginning out in their own keys. IsBetterProgress
    /// treats a higher number as better for every key that starts with it, so a value where lower
    /// is better must not use it.
    /// </summary>
    private const string WeightliftingPrefix = "rw_";

    /// <summary>The flags of cutscenes that the story debug screen sets and clears together.</summary>
    private static readonly string[] cutsceneFlags =
    [
        "played_passed_level_cutscene",
        "played_post_act_2_cutscene",
        "played_post_act_3_cutscene",
        "played_post_act_4_cutscene",
        "played_pre_act_5_cutscene",
        "played_pre_act_6_cutscene",
        "played_vododiduet_introduction",
        "played_pre_bitterness_cutscene",
        "played_pre_finale_cutscene",
        "played_act_6_start",
    ];

    /// <summary>
    /// Kept in generalPrefs, because it has to be readable before anyone knows which slot to open.
    /// </summary>
    private const string PlayedSlotKey = "played_slot";

    /// <summary>0 to 2; the menus set it.</summary>
    public static int currentSlotIndex;

    /// <summary>
    /// Builds a new array on each read, in slot order. Replacing an element of it changes nothing
    /// in the saves.
    /// </summary>
    public static PlayerPrefsJson[] slotPrefs => [Slot(0), Slot(1), Slot(2)];
    /// <summary>
    /// Looked up again on each access, so a change of currentSlotIndex redirects the very next read
    /// or write. Code that spans such a change should hold on to the slot it started with.
    /// </summary>
    public static PlayerPrefsJson currentSlot => Slot(currentSlotIndex);

    public static void SaveCurrentSlot() => currentSlot.SaveBesideGame();

    /// <summary>Makes a slot the current one. It is so at the next start too.</summary>
    public static void PlaySlot(int slot)
    {
        currentSlotIndex = slot;
        isInStory = true;
        // Remembers the number for ReturnToPlayedSlot. Only the value is set; this method does not
        // save.
        generalPrefs.Set(PlayedSlotKey, slot);
    }

    /// <summary>Some parts of the menu use a slot of their own. Whatever comes after them belongs to the slot that the player plays.</summary>
    public static void ReturnToPlayedSlot()
    {
        // The stored number may be out of range, and it is used both to pick a slot and to index
        // the arm skins. With three slots, 7 becomes 2, -1 becomes 0, and a missing number gives
        // slot 0.
        currentSlotIndex = Math.Clamp(generalPrefs.GetInt(PlayedSlotKey, 0), 0, SlotCount - 1);
        isInStory = false;
    }

    // Flags and counters

    public static string? GetLastPlayedLevel() => currentSlot.GetString("just_finished_level", null);

    public static void SetLastPlayedLevel(string? level) => currentSlot.Set("just_finished_level", level);

    /// <summary>
    /// Stores the name of the enum member, not its number. Reordering Level keeps old saves
    /// readable, while renaming a member does not.
    /// </summary>
    public static void SetLastPlayedLevel(Level level) => SetLastPlayedLevel(level.ToString());

    public static GameResult GetGameResult() => currentSlot.GetEnum("game_result", GameResult.LevelHasntBeenPassed);

    public static void SetGameResult(GameResult value) => currentSlot.Set("game_result", value);

    /// <summary>
    /// A missing key reads as true, so an empty slot counts as new without any setup. HasProgress
    /// reads the same key with the same default, and the two must agree.
    /// </summary>
    public static bool GetFirstTimePlaying() => currentSlot.GetBool("first_time", defaultValue: true);

    public static void SetFirstTimePlaying(bool value) => currentSlot.Set("first_time", value);

    public static bool GetPlayTutorial() => currentSlot.GetBool("playTutorial", defaultValue: true);

    public static void SetPlayTutorial(bool value) => currentSlot.Set("playTutorial", value);

    public static bool GetIsGameDone() => currentSlot.GetBool("is_game_done", defaultValue: false);

    public static void SetIsGameDone(bool value) => currentSlot.Set("is_game_done", value);

    public static bool GetSpeedModifiersUnlocked() => currentSlot.GetBool("speed_modifiers_unlocked", defaultValue: false);

    public static void SetSpeedModifiersUnlocked(bool value) => currentSlot.Set("speed_modifiers_unlocked", value);

    /// <summary>
    /// The key is also listed in cutsceneFlags. A new cutscene flag needs an entry there too, or
    /// ToggleLevelsState will not set it.
    /// </summary>
    public static bool GetPlayedPassedLevelCutscene() => currentSlot.GetBool("played_passed_level_cutscene", defaultValue: false);

    public static void SetPlayedPassedLevelCutscene(bool value) => currentSlot.Set("played_passed_level_cutscene", value);

    public static bool GetPlayedPostAct2Cutscene() => currentSlot.GetBool("played_post_act_2_cutscene", defaultValue: false);

    public static void SetPlayedPostAct2Cutscene(bool value) => currentSlot.Set("played_post_act_2_cutscene", value);

    public static bool GetPlayedPostAct3Cutscene() => currentSlot.GetBool("played_post_act_3_cutscene", defaultValue: false);

    public static void SetPlayedPostAct3Cutscene(bool value) => currentSlot.Set("played_post_act_3_cutscene", value);

    public static bool GetPlayedPostAct4Cutscene() => currentSlot.GetBool("played_post_act_4_cutscene", defaultValue: false);

    public static void SetPlayedPostAct4Cutscene(bool value) => currentSlot.Set("played_post_act_4_cutscene", value);

    public static bool GetPlayedPreAct5Cutscene() => currentSlot.GetBool("played_pre_act_5_cutscene", defaultValue: false);

    public static void SetPlayedPreAct5Cutscene(bool value) => currentSlot.Set("played_pre_act_5_cutscene", value);

    public static bool GetPlayedPreAct6Cutscene() => currentSlot.GetBool("played_pre_act_6_cutscene", defaultValue: false);

    public static void SetPlayedPreAct6Cutscene(bool value) => currentSlot.Set("played_pre_act_6_cutscene", value);

    public static bool GetPlayedAct6Intro() => currentSlot.GetBool("played_act_6_start", defaultValue: false);

    public static void SetPlayedAct6Intro(bool value) => currentSlot.Set("played_act_6_start", value);

    public static bool GetPlayedVododiDuetIntroduction() => currentSlot.GetBool("played_vododiduet_introduction", defaultValue: false);

    public static void SetPlayedVododiDuetIntroduction(bool value) => currentSlot.Set("played_vododiduet_introduction", value);

    public static bool GetPlayedPreBitternessCutscene() => currentSlot.GetBool("played_pre_bitterness_cutscene", defaultValue: false);

    public static void SetPlayedPreBitternessCutscene(bool value) => currentSlot.Set("played_pre_bitterness_cutscene", value);

    /// <summary>
    /// The key differs from the name of the method, and it is the key that cutsceneFlags and
    /// existing saves use.
    /// </summary>
    public static bool GetPlayedRooftopCutscene() => currentSlot.GetBool("played_pre_finale_cutscene", defaultValue: false);

    public static void SetPlayedRooftopCutscene(bool value) => currentSlot.Set("played_pre_finale_cutscene", value);

    public static bool GetVuzuzEnding() => currentSlot.GetBool("vuzuz_stays", defaultValue: false);

    public static void SetVuzuzEnding(bool value) => currentSlot.Set("vuzuz_stays", value);

    public static bool GetZirDesktopLogin() => currentSlot.GetBool("zir_desktop_login", defaultValue: false);

    public static void SetZirDesktopLogin(bool value) => currentSlot.Set("zir_desktop_login", value);

    /// <summary>
    /// A missing value reads as -1, so it can be told from a stored 0.
    /// </summary>
    public static float GetMistakeOffset() => currentSlot.GetFloat("mistake_offset", -1);

    public static void SetMistakeOffset(float value) => currentSlot.Set("mistake_offset", value);

    public static float GetMistakeCount() => currentSlot.GetFloat("mistake_count", 0);

    public static void SetMistakeCount(float value) => currentSlot.Set("mistake_count", value);

    /// <summary>How early (below 0) or late the player presses by habit. 0 if there is nothing to say about it.</summary>
    public static float GetPressHabit() => currentSlot.GetFloat("press_habit", 0);

    public static void SetPressHabit(float value) => currentSlot.Set("press_habit", value);

    /// <summary>The calibration with which the player last heard of this habit.</summary>
    public static float GetAdvisedCalibration() => currentSlot.GetFloat("advised_calibration", ZVCalibration.NotSet);

    public static void SetAdvisedCalibration(float value) => currentSlot.Set("advised_calibration", value);

    public static string? GetLevelToHelpWith() => currentSlot.GetString("level_to_help_with", null);

    public static void SetLevelToHelpWith(string? level) => currentSlot.Set("level_to_help_with", level);

    public static int GetFeedbackCounter() => currentSlot.GetInt("feedback_counter", 0);

    public static void SetFeedbackCounter(int value) => currentSlot.Set("feedback_counter", value);

    public static int GetInsultCounter() => currentSlot.GetInt("insult_counter", 0);

    public static void SetInsultCounter(int value) => currentSlot.Set("insult_counter", value);

    public static int GetZodiriStackerScore() => currentSlot.GetInt("rhythmstacker_score", 0);

    public static void SetZodiriStackerScore(int value) => currentSlot.Set("rhythmstacker_score", value);

    /// <summary>
    /// The one score where lower is better: IsBetterProgress singles out this key and treats 0 as
    /// no time yet.
    /// </summary>
    public static float GetVevuvurScore() => currentSlot.GetFloat(TappingTimeKey, 0);

    public static void SetVevuvurScore(float value) => currentSlot.Set(TappingTimeKey, value);

    public static int GetRozezoZideruzedoriLastLevel() => currentSlot.GetInt("rw_last_level_unlocked", 0);

    public static void SetRozezoZideruzedoriLastLevelUnlocked(int value) => currentSlot.Set("rw_last_level_unlocked", value);

    public static int GetBestInfiniteRound() => currentSlot.GetInt("rw_best_infinite_round", 0);

    public static void SetRozezoZideruzedoriBestInfiniteRound(int value) => currentSlot.Set("rw_best_infinite_round", value);

    /// <summary>
    /// Each n has its own key, so 3 gives "rw_consistency_3". The number is not checked, and one
    /// that was never stored reads as 0. The speed and score accessors below work the same way.
    /// </summary>
    public static int GetRozezoZideruzedoriConsistency(int n) => currentSlot.GetInt("rw_consistency_" + n, 0);

    public static void SetRozezoZideruzedoriConsistency(int n, int value) => currentSlot.Set("rw_consistency_" + n, value);

    public static int GetRozezoZideruzedoriSpeed(int n) => currentSlot.GetInt("rw_speed_" + n, 0);

    public static void SetRozezoZideruzedoriSpeed(int n, int value) => currentSlot.Set("rw_speed_" + n, value);

    public static int GetRozezoZideruzedoriScore(int n) => currentSlot.GetInt("rw_score_" + n, 0);

    public static void SetRozezoZideruzedoriScore(int n, int value) => currentSlot.Set("rw_score_" + n, value);

    // Ranks and scores of story levels

    /// <summary>Show-floor builds keep their ranks under a prefix of their own.</summary>
    public static string GetLevelRankPrefix(bool twoPlayer)
    {
        // Outside show-floor builds the number of players makes no difference to the prefix.
        if (!scnBase.isBooth)
            return GC.LevelPrefix;
        return (twoPlayer ? "expo2p_" : "expo_") + GC.LevelPrefix;
    }

    public static Rank GetLevelRank(Level level, bool twoPlayer = false, int specificSlot = -1) =>
        GetLevelRank(level.ToString(), twoPlayer, specificSlot);

    /// <summary>The rank of the current slot, or of the one named. One and two players share their ranks.</summary>
    public static Rank GetLevelRank(string level, bool twoPlayer = false, int specificSlot = -1)
    {
        // -1 stands for the current slot. Any other number goes to Slot without a range check.
        var slot = specificSlot == -1 ? currentSlot : Slot(specificSlot);
        // A level without a stored rank gives Rank.NotAvailable, which callers use to tell it from
        // a level that was played and not passed.
        return slot.GetString(RankKey(level), null) is { } text ? Rank.FromString(text) : Rank.NotAvailable;
    }

    /// <summary>
    /// Level.None returns false at once, with nothing stored, saved or granted. This lets
    /// UnlockAllLevels loop over all enum values.
    /// </summary>
    public static bool SetLevelRank(Level level, Rank rank, bool force = false, bool setResult = true) =>
        level != Level.None && SetLevelRank(level.ToString(), rank, force, setResult);

    /// <summary>Keeps the better rank, notes how the level ended, saves and grants achievements. True when the rank was stored.</summary>
    public static bool SetLevelRank(string level, Rank rank, bool force = false, bool setResult = true)
    {
        // Must be read before the new rank is stored, because the checks below compare against
        // what the player had before this run.
        var old = GetLevelRank(level);
        // An equal rank is stored again and returns true, so the result does not mean that the
        // player improved. With force, a worse rank replaces a better one.
        var stored = force || IsBetterRank(rank, old);
        if (stored)
            SetLevelRankInternal(level, rank);
        if (setResult)
        {
            // Only the first pass sets this result. Passing again a level that was already passed
            // leaves the game result as it is.
            if (!old.passed && rank.passed)
                SetGameResult(GameResult.LevelJustPassed);
            if (level == nameof(Level.Montage2) && !old.isNormalRank && rank.isNormalRank)
            {
                Log.Info("Beaten 7-X2 for the first time, taking player to menu after Revodur Erude.");
                scnGame.goToScnMenuAfterHelpingHands = true;
            }
        }
        // A rank that was not stored can still come with a changed game result, so either reason
        // is enough to save.
        if (stored || setResult)
            SaveCurrentSlot();
        // Gets the rank of this run even if a better one was kept. It has to follow the storing,
        // because the Montage case reads both ranks back from the slot. Achievements are unlocked
        // without storing stats, and the call below stores them once for all.
        GiveLevelAchievement(LevelSelector.LevelFromString(level), rank, GC.twoPlayerMode);
        SteamIntegration.StoreStats();
        return stored;
    }

    public static void SetLevelRankInternal(Level level, Rank rank)
    {
        // Without this test a rank would be stored under a key made from the name "None".
        if (level != Level.None)
            SetLevelRankInternal(level.ToString(), rank);
    }

    /// <summary>Stores without comparing and without saving.</summary>
    public static void SetLevelRankInternal(string? level, Rank rank)
    {
        if (level is not null)
            currentSlot.Set(RankKey(level), rank.ToString());
    }

    /// <summary>Compares the grades, then plus, plain and minus. An equal rank counts as better.</summary>
    public static bool IsBetterRank(Rank newRank, Rank oldRank)
    {
        // The grade is compared first, so an A minus beats a B plus. The full values matter only
        // within one grade, so nothing here relies on their order across grades.
        int grade = newRank.ToNormal();
        int oldGrade = oldRank.ToNormal();
        return grade > oldGrade || grade == oldGrade && (int)newRank >= (int)oldRank;
    }

    /// <summary>Whether a stored value is a better rank, a higher score or a shorter time than another one of the same key.</summary>
    internal static bool IsBetterProgress(string key, object? value, object? other)
    {
        // Arguments are swapped and the answer negated to get a strict comparison: since
        // IsBetterRank accepts equal ranks, two equal ones give false here. Keys of custom levels
        // end in a speed name instead of the rank suffix, so they need the second test. Values
        // that are not text give false.
        if (key.EndsWith(RankSuffix, StringComparison.Ordinal) || IsCustomLevelRank(key))
            return value is string rank && other is string old && !IsBetterRank(Rank.FromString(old), Rank.FromString(rank));
        // Flags, counters and other keys have no better or worse, so they stop here with false.
        if (!key.EndsWith(ScoreSuffix, StringComparison.Ordinal) && !key.StartsWith(WeightliftingPrefix, StringComparison.Ordinal))
            return false;
        // Null, text and other types cannot be ranked and give false, which also keeps Convert
        // from meeting a value it would throw on.
        if (value is not (int or float or double) || other is not (int or float or double))
            return false;
        // Converting both to double lets an int be compared with a float or double, as when 10
        // meets 10.5.
        var score = Convert.ToDouble(value, CultureInfo.InvariantCulture);
        var otherScore = Convert.ToDouble(other, CultureInfo.InvariantCulture);
        // A time needs to be above 0 to count. 12.5 beats 14 and also beats 0, which means no
        // time, but 0 does not beat 14.
        if (key == TappingTimeKey)
            return score > 0 && (score < otherScore || otherScore <= 0);
        return score > otherScore;
    }

    public static LevelState GetStateFromLevel(Level level, int specificSlot = -1)
    {
        var rank = GetLevelRank(level, twoPlayer: false, specificSlot);
        // Tested before passed, so that a level with no rank is reported as NotAvailable and not
        // as NotPassed.
        if ((int)rank == Rank.NotAvailable)
            return LevelState.NotAvailable;
        return rank.passed ? LevelState.Passed : LevelState.NotPassed;
    }

    /// <summary>
    /// Depends on the first act standing first in acts, so reordering that table changes the
    /// answer.
    /// </summary>
    public static bool firstActPassedByAnySlot => GetLevelClearedByAnySlot(acts[0].Level);

    public static bool GetLevelClearedByAnySlot(Level level)
    {
        for (var slot = 0; slot < SlotCount; slot++)
            if (GetStateFromLevel(level, slot) == LevelState.Passed)
                return true;
        return false;
    }

    /// <summary>
    /// Counts in the current slot only. A level that appears twice in the list is counted twice.
    /// </summary>
    public static int NumberOfStars(IEnumerable<string> levels) => levels.Count(l => GetLevelRank(l).passed);

    public static int NumberOfScrolls(IEnumerable<string> levels) => levels.Count(l => GetLevelRank(l).perfected);

    public static int GetLevelScore(Level level) => GetLevelScore(level.ToString());

    public static int GetLevelScore(string level) => currentSlot.GetInt(ScoreKey(level), 0);

    public static void SetLevelScore(Level level, int score, bool force = false) => SetLevelScore(level.ToString(), score, force);

    public static void SetLevelScore(string level, int score, bool force = false)
    {
        // Takes the score of this run even when it is below the best one, which the next test may
        // leave in place.
        SpeedrunValues.score = score;
        // Only a strictly higher score replaces the old one. A missing score reads as 0, so a
        // first score of 0 writes nothing unless forced. The caller has to save.
        if (force || GetLevelScore(level) < score)
            currentSlot.Set(ScoreKey(level), score);
        if (score == 0 && level == nameof(Level.BeansHopper))
            UnlockAchievement(Achievement.BeansHopperFail, storeStats: true);
    }

    public static int GetTriesToClearLevel(Level level) => GetTriesToClearLevel(level.ToString());

    /// <summary>
    /// Unlike ranks and scores, this key has no level prefix, so show-floor builds use the same key
    /// as others. The failures below follow the same pattern.
    /// </summary>
    public static int GetTriesToClearLevel(string level) => currentSlot.GetInt(level + "_tries", 0);

    public static void SetTriesToClearLevel(Level level, int tries) => SetTriesToClearLevel(level.ToString(), tries);

    public static void SetTriesToClearLevel(string level, int tries) => currentSlot.Set(level + "_tries", tries);

    public static int GetFailures(string level) => currentSlot.GetInt(level + "_failures", 0);

    public static void SetFailures(string level, int value) => currentSlot.Set(level + "_failures", value);

    public static GameCompletion GetGameCompletion(int specificSlot = -1)
    {
        int passed = 0;
        int stars = 0;
        int perfect = 0;
        foreach (var (level, metadata) in GC.levelMetadata)
        {
            // Levels left out here must also be left out of GC.levelCount, or the percentage below
            // will not reach exactly 100.
            if (!metadata.CountsTowardsCompletion(level))
                continue;
            var rank = GetLevelRank(level, specificSlot: specificSlot);
            // The three tests are independent, so one level can raise all three counters.
            if (rank.passed)
                passed++;
            if (rank.unlocksNightShift)
                stars++;
            if (rank.perfected)
                perfect++;
        }
        // Each level is worth three equal parts. With 10 levels, 6 passed, 3 stars and none
        // perfect, 9 / 3 / 10 * 100 gives 30. Dividing by 3f keeps the fractions, and the test
        // avoids a division by zero.
        var percent = GC.levelCount == 0 ? 0 : (perfect + stars + passed) / 3f / GC.levelCount * 100;
        return new GameCompletion(passed, stars, perfect, percent);
    }

    // Ranks of custom levels, in the settings because all slots share them

    public static string GetCustomLevelKey(string hash, float speed)
    {
        // The margin around 1 absorbs rounding in the speed. 1.5 is "chili", 0.75 is "ice", and
        // 1.005 is "normal", as are the limits themselves. Each of the three names keeps a rank of
        // its own, so 1.5 and 2 share one.
        var speedName = speed switch
        {
            > 1.01f => "chili",
            < 0.99f => "ice",
            _ => "normal",
        };
        return $"{CustomLevelPrefix}{hash}_{speedName}";
    }

    internal static bool IsCustomLevelRank(string key) => key.StartsWith(CustomLevelPrefix, StringComparison.Ordinal);

    /// <summary>
    /// "-2" serves as the default for a missing key, and a stored "-2" is read the same way: both
    /// give Rank.NotAvailable.
    /// </summary>
    public static Rank GetCustomLevelRank(string hash, float speed) =>
        generalPrefs.GetString(GetCustomLevelKey(hash, speed), "-2") is { } text and not "-2" ? Rank.FromString(text) : Rank.NotAvailable;

    public static void SetCustomLevelRank(string hash, Rank rank, float speed)
    {
        // Only a worse rank stops here. An equal one is written and saved again.
        if (!IsBetterRank(rank, GetCustomLevelRank(hash, speed)))
            return;
        generalPrefs.Set(GetCustomLevelKey(hash, speed), rank.ToString());
        generalPrefs.SaveBesideGame();
    }

    /// <summary>
    /// Adds the index to the enum value of the first slot, so the slot members of FileType must
    /// stay consecutive and in order. The index is not checked here.
    /// </summary>
    private static PlayerPrefsJson Slot(int index) => PlayerPrefsJson.Get(PlayerPrefsJson.FileType.Slot0 + index);

    /// <summary>
    /// Passes false for both kinds of play, which is how one and two players come to share a rank.
    /// For Boss2 outside a show floor the key is GC.LevelPrefix followed by "Boss2_rank".
    /// </summary>
    private static string RankKey(string level) => GetLevelRankPrefix(twoPlayer: false) + level + RankSuffix;

    private static string ScoreKey(string level) => GetLevelRankPrefix(twoPlayer: false) + level + ScoreSuffix;
}
