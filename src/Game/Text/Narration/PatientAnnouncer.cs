/*
 * Builds one spoken sentence about a patient's row from localized templates and hands it to
 * Narration as a notification. Announce joins the parts in order: player, patient or doctor
 * message, row length, skipped beats. The only state is the id of the last announced row, which
 * lets a mere change of sound on that same row be cut down to its skipped beats.
 */
using System.Globalization;

namespace Zomvara;

/// <summary>Announces the patients' rows while a level plays.</summary>
internal sealed class PatientAnnouncer
{
    /// <summary>
    /// A row of this length is announced without its length; only other lengths are worth the
    /// words.
    /// </summary>
    private const int UsualRowLength = 7;

    /// <summary>
    /// Stands for "no row announced since the last reset".
    /// </summary>
    private int lastRowID = -1;

    /// <summary>Must be called when a level begins, or its first row could be taken for one that was announced before.</summary>
    public void Reset() => lastRowID = -1;

    public void Announce(
        Row row,
        scrChar character,
        NarrateInfoType infoType,
        bool soundOnly,
        bool narrateSkipBeats,
        string? customPattern,
        bool skipsUnstable,
        ZVPlayer customPlayer,
        int? customRowLength
    )
    {
        // Worked out before the branch because both outcomes may use it: alone, or after the full
        // announcement.
        var skips = narrateSkipBeats ? SkippedBeats(row, customPattern, skipsUnstable) : "";
        string text;
        // When only the sound of the last announced row changes, its skipped beats are enough.
        if (infoType == NarrateInfoType.Update && soundOnly && narrateSkipBeats && row.id == lastRowID)
            text = skips;
        else
        {
            text = Announcement(row, infoType, soundOnly, CharacterNames.ShortOf(character.character, character.charName));
            // Length and skipped beats belong to classic rows only, and a patient who leaves needs
            // neither.
            if (infoType != NarrateInfoType.Disconnect && row.rowType == RowType.Classic)
            {
                // A length given by the caller wins over the row's own.
                text += RowLength(customRowLength ?? row.rowLengthForNarration);
                if (narrateSkipBeats)
                    text = Narration.AddPause(text, Narration.LongPause) + skips;
            }
        }
        // The player comes first, and AutoDetect takes the one the row is changing to. This also
        // applies to the short form.
        if (GC.twoPlayerMode)
            text = PlayerName(customPlayer == ZVPlayer.AutoDetect ? row.multiplayerToChangeInto : customPlayer) + text;
        Narration.Say(text, NarrationCategory.Notification);
        // Stored after each kind of announcement, so a following sound-only update of this row can
        // be shortened.
        lastRowID = row.id;
    }

    private static string PlayerName(ZVPlayer player) =>
        player switch
        {
            ZVPlayer.P1 => ZVString.Get("narration.gameplay.player1") + " ",
            ZVPlayer.P2 => ZVString.Get("narration.gameplay.player2") + " ",
            _ => "",
        };

    private static string Announcement(Row row, NarrateInfoType infoType, bool soundOnly, string patient)
    {
        // A change of sound needs no sentence, just the patient's name, and for Offline nothing at
        // all.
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
        // An info type without a template adds no sentence, but the caller may still append length
        // and beats.
        if (key is null)
            return "";
        var text = ZVString.Get(key).Replace("[patientName]", patient);
        // The doctor's placeholders are filled only for Online and Offline, the two templates
        // about a doctor.
        return infoType is not (NarrateInfoType.Online or NarrateInfoType.Offline)
            ? text
            : text.Replace("[doctorName]", ZVString.Get("narration.doctor." + row.cpuCharacter))
                .Replace("[online]", ZVString.Get("narration.doctor.online"))
                .Replace("[offline]", ZVString.Get("narration.doctor.offline"));
    }

    /// <summary>
    /// Negative lengths are left out like the usual one, while 0 is spoken.
    /// </summary>
    private static string RowLength(int beats) =>
        beats is UsualRowLength or < 0
            ? ""
            : " " + ZVString.Get("narration.patient.rowLength").Replace("[amount]", beats.ToString(CultureInfo.InvariantCulture));

    private static string SkippedBeats(Row row, string? customPattern, bool unstable)
    {
        var shown = string.IsNullOrEmpty(customPattern) ? row.show : Row.ShowBeatsFromString(customPattern);
        // Beats are spoken counting from 1, the array counts from 0. Shown values of true, false,
        // true, false give 2 and 4, so the plural text gets "2 4".
        int[] skipped = [.. Enumerable.Range(1, shown.Length).Where(beat => !shown[beat - 1])];
        var key = skipped.Length switch
        {
            0 => "narration.patient.skipBeatsNone",
            1 => "narration.patient.skipBeat",
            _ => "narration.patient.skipBeats",
        };
        return ZVString
            .Get(key)
            .Replace("[beats]", string.Join(' ', skipped))
            .Replace("[unstable]", unstable ? ZVString.Get("narration.patient.skipsUnstable") : "");
    }
}
