using System.Globalization;
using System.Text.Json;

namespace Zomvara;

// Loads the files, and upgrades what older releases wrote.
public static partial class Persistence
{
    /// <summary>The ranks of the hopping game by highest score, for saves of releases that stored only the score.</summary>
    private static readonly (int UpTo, int Rank)[] hopperRanks =
    [
        (10, Rank.F),
        (20, Rank.Dplus),
        (30, Rank.Cplus),
        (40, Rank.Bplus),
        (60, Rank.Aplus),
        (int.MaxValue, Rank.Splus),
    ];

    /// <summary>Reads all files and upgrades them from the release that wrote the settings. A first start counts as release 0.</summary>
    public static void Load()
    {
        // What older releases wrote belongs to the first slot.
        currentSlotIndex = 0;
        PlayerPrefsJson.LoadAllFiles();
        var release = generalPrefs.GetReleaseVersion();
        Log.Info("releaseVersion: " + release);

        if (release <= 1)
            GiveSecondPlayerTheCalibration();
        for (var slot = 0; slot < SlotCount; slot++)
            LoadArmSkins(slot);
        UpgradeFirstSlot(release);
        if (release <= 11)
            MoveCustomLevelRanksToSettings();
        if (release <= 26 && !generalPrefs.ContainsKey("global_volume"))
            SetGlobalVolume(10);
        // Narration is on by default, but must not start by itself for players who know the game without it.
        if (release <= 39 && !generalPrefs.ContainsKey("narration") && firstActPassedByAnySlot)
            SetNarration(false);
        PlayerPrefsJson.NoteStart();
        ReturnToPlayedSlot();
    }

    /// <summary>
    /// Upgrades the first slot if an older release wrote it. It is saved at once: the next save of the settings raises their release
    /// number, and no later start would upgrade the slot again.
    /// </summary>
    private static void UpgradeFirstSlot(int release)
    {
        var slot = Slot(0);
        // Without a settings file, the slot itself tells its release.
        if (!generalPrefs.ContainsKey(PlayerPrefsJson.ReleaseVersionKey))
            release = slot.GetReleaseVersion();
        if (slot.dict is not { Count: > 0 } || release > 9)
            return;
        if (release <= 8)
        {
            var score = GetLevelScore(Level.BeansHopper);
            SetLevelRankInternal(Level.BeansHopper, hopperRanks.First(r => score <= r.UpTo).Rank);
        }
        foreach (var level in (Level[])[Level.HelpingHands, Level.ArtExercise])
            if ((int)GetLevelRank(level) == Rank.NotAvailable)
                SetLevelRankInternal(level, Rank.NotFinished);
        slot.Save();
    }

    /// <summary>Imports the single save file of the first releases, if there is one, and renames it.</summary>
    public static void ConvertOldSave()
    {
        const string OldName = "ZVdata";
        const string SlotSuffix = "_1";
        var path = Path.Combine(DataPath, OldName + PlayerPrefsJson.FileExtension);
        if (!ZVFile.Exists(path))
            return;
        var slotChanged = false;
        try
        {
            using var document = JsonDocument.Parse(ZVFile.ReadAllText(path).TrimStart('\uFEFF'));
            foreach (var entry in document.RootElement.GetProperty("playerPrefKeyList").EnumerateArray())
            {
                var key = entry.GetProperty("key").GetString()!;
                var value = OldValue(entry.GetProperty("value").GetString()!, entry.GetProperty("type").GetString()!);
                var ofSlot = key.EndsWith(SlotSuffix, StringComparison.Ordinal);
                slotChanged |= ofSlot;
                (ofSlot ? Slot(0) : generalPrefs).SetInFile(ofSlot ? key[..^SlotSuffix.Length] : key, value);
            }
            generalPrefs.Save();
            if (slotChanged)
                Slot(0).Save();
        }
        catch (Exception e)
        {
            Log.Error($"{e.Message}\n{e.StackTrace}");
            Load();
        }
        try
        {
            ZVFile.Move(path, ZVUtils.GetAvailableFilename(DataPath + $"/{OldName}_old", PlayerPrefsJson.FileExtension));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The old save file cannot be put aside: {e.Message}");
        }
    }

    private static void GiveSecondPlayerTheCalibration()
    {
        if (!GetDidCalibration())
            return;
        GetCalibrationValues(out _, out var input, out _, out _);
        if (input == ZVCalibration.NotSet)
            return;
        generalPrefs.Set("calibration_i_P2", input);
        Log.Info("Matching P2 Calibration with P1 if coming from r1");
    }

    private static void MoveCustomLevelRanksToSettings()
    {
        var keys = Slot(0).dict!.Keys.Where(k => k.StartsWith(CustomLevelPrefix, StringComparison.Ordinal)).ToArray();
        foreach (var key in keys)
        {
            if (NewCustomLevelKey(key) is { } newKey)
                generalPrefs.Set(newKey, new Rank(Slot(0).GetInt(key, 0)).ToString());
            Slot(0).Remove(key);
        }
        if (keys.Length == 0)
            return;
        Log.Info($"moved {keys.Length} ranks to general");
        SaveAll();
    }

    /// <summary>Converts "CustomLevel_hash" or "CustomLevel_hash_speed". Returns null if the speed can't be read.</summary>
    private static string? NewCustomLevelKey(string key)
    {
        int first = key.IndexOf('_');
        int last = key.LastIndexOf('_');
        if (first == last)
            return GetCustomLevelKey(key[(first + 1)..], 1);
        try
        {
            return GetCustomLevelKey(key[(first + 1)..last], float.Parse(key.AsSpan(last + 1), CultureInfo.InvariantCulture));
        }
        catch (FormatException e)
        {
            Log.Info($"CLS rank error at: {key}, {e}");
            return null;
        }
    }

    private static object? OldValue(string text, string type) =>
        type switch
        {
            "String" => text,
            "Float" => float.Parse(text, CultureInfo.InvariantCulture),
            "Int" => int.Parse(text, CultureInfo.InvariantCulture),
            "Bool" => int.Parse(text, CultureInfo.InvariantCulture) == 1,
            _ => null,
        };
}
