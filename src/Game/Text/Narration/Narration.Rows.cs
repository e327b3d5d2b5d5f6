/*
 * Composes the spoken message about a patient's row and hands it to Say as a notification, which
 * waits in the queue. A full message has the announcement, the row length and the skipped beats,
 * with the player's name in front in two-player mode. The ID of the last announced row is kept
 * between calls, so that a repeated change of sound on the same row can be shortened to its beats.
 */
using System.Globalization;

namespace Zomvara;

/// <summary>Announces the patients' rows while a level plays.</summary>
public sealed partial class Narration
{
    private const int UsualRowLength = 7;

    /// <summary>
    /// -1 means that no row was announced yet, so the next sound change is spoken with the
    /// patient's name.
    /// </summary>
    private int lastNarratedRowID = -1;

    public static void InitializeNarrateRowInfo()
    {
        if (instance is not null)
            instance.lastNarratedRowID = -1;
    }

    public static void NarrateRowInfo(
        Row? row,
        NarrateInfoType infoType,
        bool soundOnly = false,
        bool narrateSkipBeats = true,
        string? customPattern = null,
        bool skipsUnstable = false,
        ZVPlayer customPlayer = ZVPlayer.AutoDetect,
        int? customRowLength = null
    )
    {
        // IsEnabled also proves that instance exists, which the uses of instance below rely on.
        if (row?.ent?.character is not { } character || !IsEnabled)
            return;
        var skips = narrateSkipBeats ? SkippedBeats(row, customPattern, skipsUnstable) : "";
        string text;
        // When only the sound of the last announced row changes, its skipped beats are enough.
        if (infoType == NarrateInfoType.Update && soundOnly && narrateSkipBeats && row.id == instance!.lastNarratedRowID)
            text = skips;
        else
        {
            text = Announcement(row, infoType, soundOnly, NameOf(character));
            // A row that leaves, or one that isn't classic, gets neither length nor beats.
            if (infoType != NarrateInfoType.Disconnect && row.rowType == RowType.Classic)
                text += RowLength(customRowLength ?? row.rowLengthForNarration) + (narrateSkipBeats ? " " + skips : "");
        }
        if (GC.twoPlayerMode)
        {
            // AutoDetect takes the player from the row. If the result is neither P1 nor P2, no
            // player is named.
            var player = customPlayer == ZVPlayer.AutoDetect ? row.multiplayerToChangeInto : customPlayer;
            if (player is ZVPlayer.P1 or ZVPlayer.P2)
                text = ZVString.Get(player == ZVPlayer.P1 ? "narration.gameplay.player1" : "narration.gameplay.player2") + " " + text;
        }
        Say(text, NarrationCategory.Notification);
        // Set after each kind of announcement, since the shortening above depends on which row was
        // heard last.
        instance!.lastNarratedRowID = row.id;
    }

    private static string NameOf(scrChar character) =>
        character.character == Character.Custom ? character.charName : ZVString.Get($"enum.Character.{character.character}.short");

    private static string Announcement(Row row, NarrateInfoType infoType, bool soundOnly, string patient)
    {
        // A sound change names only the patient, and going offline adds no words of its own.
        if (soundOnly)
            return infoType == NarrateInfoType.Offline ? "" : patient;
        var key = infoType switch
        {
            NarrateInfoType.Connect => "narration.patient.connect",
            NarrateInfoType.Update => "narration.patient.update",
            NarrateInfoType.Disconnect => "narration.patient.disconnect",
            NarrateInfoType.Online => "narration.doctor.announceOnline",
            NarrateInfoType.Offline => "narration.doctor.announceOffline",
            _ => null,
        };
        if (key is null)
            return "";
        var text = ZVString.Get(key).Replace("[patientName]", patient);
        // Only the online and offline texts have the doctor's placeholders, so the other types
        // skip these lookups.
        return infoType is not (NarrateInfoType.Online or NarrateInfoType.Offline)
            ? text
            : text.Replace("[doctorName]", ZVString.Get("narration.doctor." + row.cpuCharacter))
                .Replace("[online]", ZVString.Get("narration.doctor.online"))
                .Replace("[offline]", ZVString.Get("narration.doctor.offline"));
    }

    /// <summary>
    /// Silent for the usual length of 7 and for negative lengths; 5 is spoken, with a space in
    /// front to part it from the announcement.
    /// </summary>
    private static string RowLength(int beats) =>
        beats is UsualRowLength or < 0
            ? ""
            : " " + ZVString.Get("narration.patient.rowLength").Replace("[amount]", beats.ToString(CultureInfo.InvariantCulture));

    private static string SkippedBeats(Row row, string? customPattern, bool unstable)
    {
        // A custom pattern replaces the row's own beats; null or empty falls back to them.
        var shown = string.IsNullOrEmpty(customPattern) ? row.show : Row.ShowBeatsFromString(customPattern);
        // Beats are counted from 1 for the listener but from 0 in the array: shown, hidden, shown,
        // hidden gives "2 4".
        var skipped = string.Join(' ', Enumerable.Range(1, shown.Length).Where(beat => !shown[beat - 1]));
        return ZVString
            .Get(skipped.Length == 0 ? "narration.patient.skipBeatsNone" : "narration.patient.skipBeats")
            .Replace("[beats]", skipped)
            .Replace("[unstable]", unstable ? ZVString.Get("narration.patient.skipsUnstable") : "");
    }
}
