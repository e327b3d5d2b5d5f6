/*
 * Turns the words in a level's settings into switches on the running LevelBase. Apply gathers the
 * words into a set, then walks the table from top to bottom and runs the action of each entry
 * whose word is in the set. The order of the table decides, so the order in which a level lists
 * its words makes no difference. To add a mod, add an entry; its place matters only if another
 * entry writes the same field.
 */
namespace Zomvara;

/// <summary>The "mods" of a level file: words in its settings that switch something on.</summary>
public static class LevelMods
{
    /// <summary>Applied in this order, so "noDoublePulse" wins over "doublePulse".</summary>
    private static readonly (string Mod, Action<LevelBase> Apply)[] mods =
    [
        ("bombBeats", l => l.bombBeats = true),
        ("smoothShake", l => l.smoothShake = true),
        ("rotateShake", l => l.rotateShake = true),
        ("noSmartBeatJudgment", l => l.noSmartJudgment = true),
        ("bossLevel", l => l.levelType = LevelType.Boss),
        ("cutsceneLevel", l => l.cutsceneLevel = true),
        ("skippable", l => l.skippable = true),
        ("wobblyLines", l => l.wobblyLines = true),
        ("doublePulse", l => l.doublePulse = true),
        ("noDoublePulse", l => l.doublePulse = false),
        ("showHitStripOnlyOnActiveBeats", l => l.showHitstripOnlyOnActiveBeats = true),
        ("invisibleCharacters", l => l.invisibleChars = true),
        ("disableRowChangeWarningFlashes", l => l.disableRowChangeWarningFlashes = true),
        ("noBananaBeats", l => l.noBananaBeats = true),
        ("noOneshotShadows", l => l.noOneshotShadows = true),
        ("hideHandsOnStart", l => l.hideHandsOnStart = true),
        ("noRowAnimsOnStart", l => l.noRowAnimsOnStart = true),
        ("charsOnlyOnStart", l => l.charsOnlyOnStart = true),
        ("subdivisions", l => l.subdivisions = true),
        ("noHands", l => l.noHands = true),
        ("cpuIsP2On2P", l => l.cpuIsP2On2P = true),
        ("skipRankText", l => l.skipRankText = true),
        ("useScore", l => l.useScore = true),
        ("startImmediately", l => l.startImmediately = true),
        ("shadowRowsCopyExpressions", l => l.shadowRowsCopyExpressions = true),
        ("oldRoomBlending", l => l.oldRoomBlending = true),
        ("oldSubdivFriendBehavior", l => l.oldSubdivFriendBehavior = true),
        ("booleansDefaultToTrue", l => l.booleansDefaultToTrue = true),
        ("classicHitParticles", l => l.classicHitParticles = true),
        ("legacyTaggedEvents", l => l.legacyTaggedEvents = true),
        ("playerDrives7thBeat", l => l.playerDrives7thBeat = true),
        ("manualLyricAlpha", l => l.manualLyricAlpha = true),
        ("runTaggedEventsWhileScrubbing", l => l.runTaggedEventsWhileScrubbing = true),
        ("noPopHitstrips", l => l.noPopHitstrips = true),
        ("noShadowRowWeighting", l => l.noShadowRowWeighting = true),
        ("fullResolutionRenderTextures", l => l.fullResolutionRenderTextures = true),
        ("useSyncoPitchShift", l => l.useSyncoPitchShift = true),
        ("oldVFXEasing", l => l.oldVFXEasing = true),
    ];

    /// <summary>
    /// Changes only the fields whose words are present; a missing word doesn't reset its field,
    /// which keeps the value it had before the call. A level without data or without mods is left
    /// as it is.
    /// </summary>
    public static void Apply(LevelBase level)
    {
        // Spaces around a word and its case are ignored, so " BombBeats " still matches
        // "bombBeats", and a word given twice is applied once. Words that the table lacks do
        // nothing and are not logged.
        var words = (level.data?.settings.mods ?? []).Select(static word => word.Trim()).ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var (mod, apply) in mods)
            if (words.Contains(mod))
                apply(level);
    }
}
