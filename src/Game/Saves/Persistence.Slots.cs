/*
 * Handles a save slot as a whole: its stored values through PlayerPrefsJson and the sleeve
 * drawings, which are separate files. Copying and deleting therefore work on both, and
 * ReplaceDrawings ends by reloading the arm skins so that memory matches the files. The
 * achievement methods turn ranks of the current slot into unlocks and leave storing the stats to
 * their caller. The developer tools rewrite many keys at once through RemoveKeys or the rank
 * setters.
 */
namespace Zomvara;

// Whole save slots: their arms, copying and deleting them, achievements, and tools for developers.
public static partial class Persistence
{
    /// <summary>The acts, each with the level whose pass completes it.</summary>
    private static readonly (Level Level, string Name)[] acts =
    [
        (Level.OrientalInsomniac, "Act1"),
        (Level.Boss2, "Act2"),
        (Level.Diduza, "Act3"),
        (Level.InsomniacHard, "Act4"),
        (Level.AthleteFinale, "Act5"),
        (Level.PaigesReckoning, "Act6"),
        (Level.Montage2, "Act7"),
        (Level.HelpingHands, "EarlyAccess"),
        (Level.The90sDecision, "ZivuZoro"),
    ];

    /// <summary>The arms of the players, by save slot and player.</summary>
    public static readonly ArmSkin[,] skins = new ArmSkin[SlotCount, 2];

    /// <summary>
    /// Gives whatever LoadArmSkin last put there for the current slot, so that slot must be loaded
    /// first.
    /// </summary>
    public static ArmSkin p1Skin => skins[currentSlotIndex, 0];
    public static ArmSkin p2Skin => skins[currentSlotIndex, 1];

    public static void LoadArmSkin(int slot, ZVPlayer player)
    {
        var skin = new ArmSkin(slot, player);
        skin.Load();
        skins[slot, (int)player] = skin;
    }

    /// <summary>Somebody has begun the story in this slot.</summary>
    public static bool HasProgress(int slot) =>
        !Slot(slot).GetBool("first_time", defaultValue: true)
        || Enum.GetValues<Level>().Any(level => GetLevelRank(level, false, slot).passed);

    public static void Copy(int slotFrom, int slotTo, bool copySleeveSprites)
    {
        Slot(slotTo).CopyFrom(Slot(slotFrom));
        // Without this the target slot keeps its own drawings, although all its stored values now
        // come from the other slot.
        if (copySleeveSprites)
            ReplaceDrawings(slotTo, slotFrom);
        Slot(slotTo).Save();
    }

    public static void DeleteSlotData(int slot)
    {
        // No source slot means that the drawings are deleted. The skins are reloaded as part of
        // this.
        ReplaceDrawings(slot, slotFrom: null);
        Slot(slot).Delete();
    }

    public static void DeleteSavedData()
    {
        // This also removes what all slots share, such as ranks of custom levels and the number of
        // the played slot.
        generalPrefs.Delete();
        for (var slot = 0; slot < SlotCount; slot++)
            DeleteSlotData(slot);
    }

    public static void DeleteSlotDataWithPrefix(int slot, string prefix)
    {
        RemoveKeys(Slot(slot), key => key.StartsWith(prefix, StringComparison.Ordinal));
        Slot(slot).Save();
    }

    /// <summary>Deletes the ranks of the current slot's levels, for the developers' key in the demo menus.</summary>
    public static void DeleteRankLevelData()
    {
        // Both ends of the key must match, so scores, tries and flags stay. The prefix depends on
        // the build, so a show-floor build removes only its own ranks.
        RemoveKeys(
            currentSlot,
            key =>
                key.StartsWith(GetLevelRankPrefix(twoPlayer: false), StringComparison.Ordinal)
                && key.EndsWith(RankSuffix, StringComparison.Ordinal)
        );
        SaveAll();
    }

    // Achievements

    public static void UnlockAchievement(Achievement achievement, bool storeStats) =>
        SteamIntegration.UnlockAchievement(achievement, storeStats);

    public static void UnlockAchievement(string achievement, bool storeStats) =>
        SteamIntegration.UnlockAchievement(achievement, storeStats);

    public static void GiveLevelAchievement(Level level, Rank rank, bool coop)
    {
        if (level == Level.Montage)
        {
            // Montage has two levels but one achievement, so the weaker rank decides.
            Rank first = GetLevelRank(Level.Montage);
            Rank second = GetLevelRank(Level.Montage2);
            // The rank passed in is dropped and rebuilt from the two stored ones. Both passed but
            // only one perfected gives A; one not passed leaves NotFinished.
            rank = Rank.NotFinished;
            if (first.passed && second.passed)
                rank = Rank.A;
            if (first.perfected && second.perfected)
                rank = Rank.S;
        }
        // A level without metadata does not count, nor do tutorials, intermissions and cutscenes.
        // This limits only the FirstPerfect achievement.
        var countsForFirst =
            GC.levelMetadata.TryGetValue(level, out var metadata)
            && metadata.type is not (LevelType.Tutorial or LevelType.Intermission or LevelType.Cutscene);
        // Names are put together from the enum member, as in "LevelBoss2Complete", so renaming a
        // member of Level changes the achievement asked for.
        if (rank.passed)
            UnlockAchievement($"Level{level}Complete", storeStats: false);
        if (rank.perfected)
        {
            UnlockAchievement($"Level{level}Perfect", storeStats: false);
            if (coop)
                UnlockAchievement($"Level{level}CoopPerfect", storeStats: false);
            if (countsForFirst)
                UnlockAchievement(Achievement.FirstPerfect, storeStats: false);
        }
        if (rank.ComparativeInt > Rank.B)
            UnlockAchievement($"Level{level}A", storeStats: false);
        if (!rank.isNormalRank)
            return;
        UnlockAchievement($"Level{level}Any", storeStats: false);
        if (coop)
            UnlockAchievement(Achievement.CoopAny, storeStats: false);
    }

    /// <summary>
    /// Grants again what the stored ranks of the current slot have earned. Coop is false because a
    /// stored rank does not tell how many played.
    /// </summary>
    public static void GiveLevelAchievements()
    {
        foreach (var (level, act) in acts)
            if (GetLevelRank(level).passed)
                UnlockAchievement(act + "Complete", storeStats: false);
        foreach (var level in GC.levelMetadata.Keys)
            GiveLevelAchievement(level, GetLevelRank(level), coop: false);
    }

    // For developers

    public static void UnlockAllLevels()
    {
        // Not forced, so a level that already has a better rank keeps it.
        foreach (var level in Enum.GetValues<Level>())
            SetLevelRank(level, Rank.NotFinished);
        SetIsGameDone(true);
    }

    /// <summary>Marks every level as passed and every cutscene as seen, or empties the current slot.</summary>
    public static void ToggleLevelsState(bool unlock)
    {
        foreach (var flag in cutsceneFlags)
            currentSlot.Set(flag, unlock);
        SetDidCalibration(unlock);
        if (unlock)
        {
            SetFirstTimePlaying(false);
            // Stores without comparing, so a better rank is replaced by A too. Skipping the save
            // for each level leaves a single SaveAll at the end.
            foreach (var level in Enum.GetValues<Level>())
                SetLevelRankInternal(level, Rank.A);
        }
        else
            RemoveKeys(currentSlot, static _ => true);
        SaveAll();
    }

    /// <summary>
    /// Takes the drawings on the sleeves of both players from another slot, or deletes them. A file that is in use costs only that sleeve.
    /// </summary>
    private static void ReplaceDrawings(int slot, int? slotFrom)
    {
        foreach (var player in (ZVPlayer[])[ZVPlayer.P1, ZVPlayer.P2])
        {
            var path = ArmSkin.GetDrawingPath(player, slot);
            var from = slotFrom is { } other ? ArmSkin.GetDrawingPath(player, other) : null;
            try
            {
                // A source slot without a drawing makes the target lose its own, so the copy
                // matches the source in that too.
                if (from is not null && ZVFile.Exists(from))
                    SafeFile.Copy(from, path);
                else if (ZVFile.Exists(path))
                    ZVFile.Delete(path);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Error($"The drawing {path} cannot be changed: {e.Message}");
            }
        }
        // Runs after both players are done, even if a file failed, so that the skins reflect what
        // is on disk now.
        LoadArmSkins(slot);
    }

    private static void LoadArmSkins(int slot)
    {
        LoadArmSkin(slot, ZVPlayer.P1);
        LoadArmSkin(slot, ZVPlayer.P2);
    }

    private static void RemoveKeys(PlayerPrefsJson prefs, Predicate<string> which)
    {
        // The matching keys are copied to an array first, because removing entries while
        // enumerating the dictionary's keys is not dependable. A null dictionary is treated as
        // empty.
        foreach (var key in (prefs.dict ?? []).Keys.Where(k => which(k)).ToArray())
            prefs.Remove(key);
    }
}
