/*
 * Renders the notes of a song into stereo samples. The constructor fixes the length first, since
 * the three sums (the dry mix and what goes to reverb and echo) and the ducking curve are all
 * sized by it. Render turns each track's notes into sounds, adds the tracks to the sums in pieces,
 * runs the effects and the mastering, and cuts out the part that Kept names. LengthOf and SpanOf
 * find the same borders from the song alone, without rendering.
 */
namespace Zomvara.Content;

/// <summary>Plays an arranged song into memory, track by track, and mixes it.</summary>
public sealed class SongPlayer
{
    /// <summary>
    /// The "cut" value wherever a track has such moves but none is under way.
    /// </summary>
    private const double OpenFilter = 18000;
    private const double PumpSeconds = .22;
    private const double FarIntoRoom = .3;

    private readonly Song song;
    private readonly Instruments instruments;
    private readonly NotePlayer notePlayer = new();
    /// <summary>
    /// In samples, with the tail, and for a loop with both rounds; more than what is kept of a
    /// loop.
    /// </summary>
    private readonly int length;
    private readonly float[] pump;
    private readonly StereoSound mix;
    private readonly StereoSound room;
    private readonly StereoSound far;

    private SongPlayer(Song song, Instruments instruments)
    {
        this.song = song;
        this.instruments = instruments;
        length = End(song, song.IsLoop ? 2 : 1);
        mix = new(length);
        room = new(length);
        far = new(length);
        pump = Pumping();
    }

    /// <param name="listen">Hears each track alone, before the reverb and the mastering, over the part that is kept. It may not keep the
    /// sound.</param>
    public static StereoSound Play(Song song, Instruments instruments, Action<string, StereoSound>? listen = null) =>
        new SongPlayer(song, instruments).Render(listen);

    /// <summary>In samples, known before it is played.</summary>
    public static int LengthOf(Song song)
    {
        var (start, end) = Kept(song);
        return end - start;
    }

    /// <summary>Where a file of the song begins and ends in the whole, in samples.</summary>
    public static (int Start, int End) SpanOf(Song song, SongFile file) =>
        (
            file.First == 1 ? 0 : song.Sample(song.Bars[file.First - 1]),
            file.Next == 0 ? LengthOf(song) : song.Sample(song.Bars[file.Next - 1])
        );

    /// <summary>
    /// The beat is converted as a whole, so tempo changes count; the tail, 2.5 seconds unless set,
    /// is added after it for the last notes to ring out.
    /// </summary>
    private static int End(Song song, int rounds) =>
        song.Sample(song.Length * rounds) + (int)(song.Settings.Get("tail", 2.5) * StereoSound.Rate);

    /// <summary>A loop is played twice and the second time is kept: it begins with the ringing of the first.</summary>
    private static (int Start, int End) Kept(Song song)
    {
        if (song.IsLoop)
            return (song.Sample(song.Length), song.Sample(2 * song.Length));
        // Stops exactly at this beat: the loop goes on from there.
        return (0, song.Settings.Has("cutat") ? song.Sample(song.Settings["cutat"]) : End(song, 1));
    }

    private StereoSound Render(Action<string, StereoSound>? listen)
    {
        var (start, end) = Kept(song);
        var tracks = new List<(TrackPlayer Player, float Level, float Room, float Far)>();
        foreach (var (name, track) in song.Tracks)
        {
            // Such a track is also not passed to the listener.
            if (!song.Notes.TryGetValue(name, out var notes))
                continue;
            var level = StereoSound.Gain(track["vol"]);
            var sounds = PlayNotes(name, track, notes);
            // Both sends are scaled by the track's level, so a quieter track also sends less to
            // reverb and echo.
            tracks.Add((Player(), level, level * (float)track["rev"], level * (float)track["echo"]));
            if (listen is null)
                continue;
            var alone = new StereoSound(length);
            // A player of its own, so that the one in the list still starts at sample 0 when the
            // mix is made.
            var player = Player();
            for (var at = 0; at < length; at += TrackPlayer.Piece)
                player.Play(at, Math.Min(TrackPlayer.Piece, length - at), (alone, level));
            listen(name, alone.Slice(start, end - start));

            TrackPlayer Player() => new(track, sounds, Moving(name, "cut"), Moving(name, "vol"), pump);
        }
        // Piece by piece and not track by track: the sums of a piece stay in the processor's cache.
        for (var at = 0; at < length; at += TrackPlayer.Piece)
            foreach (var track in tracks)
                track.Player.Play(at, Math.Min(TrackPlayer.Piece, length - at), (mix, track.Level), (room, track.Room), (far, track.Far));
        var settings = song.Settings;
        // .75 of a beat at 120 beats per minute is .375 seconds. The tempo is the one that the
        // song begins with; later changes don't move the echo.
        Echo.Run(far, (int)(settings.Get("echo", .75) * 60 / song.Tempo * StereoSound.Rate));
        // Must come after the echo and before the reverb: so the repeats are in it, and they get
        // some reverb too.
        room.Add(far, 0, (float)FarIntoRoom, (float)FarIntoRoom);
        mix.Add(far, 0);
        Reverb.Run(room, settings.Get("room", 1.6));
        mix.Add(room, 0);
        // Last, since it works on the sum of all tracks and effects.
        Mastering.Run(mix, settings.Get("loudness", -14), settings.Get("air", .2));
        // A loop normally stops before its tail and isn't faded, as its end must run on into its
        // beginning.
        if (end == length)
            mix.FadeOut((int)(.3 * StereoSound.Rate), 2);
        return start == 0 && end == length ? mix : mix.Slice(start, end - start);
    }

    private List<(int Start, StereoSound Sound)> PlayNotes(string name, SoundSettings track, List<SongNote> notes)
    {
        var voiceName = track.Word("voice");
        var voice = instruments.Find(voiceName, new SourceLine(song.Name, 0, name));
        var gate = track.Get("gate", .95);
        var sounds = new List<(int Start, StereoSound Sound)>();
        SongNote? last = null;
        var words = track.Word("words").Select(vowel => Singing(voice, vowel)).ToArray();
        var word = -1;
        foreach (var n in Repeated(notes))
        {
            // The next vowel comes with a new beat, so the notes of a chord share one. With two
            // vowels, notes at beats 0, 0, 1 and 2 sing the first, first, second and first. This
            // needs the notes sorted by beat.
            if (words.Length > 0 && last?.Beat != n.Beat)
                voice = words[++word % words.Length];
            var start = song.Sample(n.Beat);
            // Taken between two samples and not from the tempo, so swing and tempo changes shape
            // the length as well. At 120 beats per minute, without swing, one beat with a gate of
            // .95 lasts .475 seconds.
            var seconds = (double)(song.Sample(n.Beat + n.Beats * gate) - start) / StereoSound.Rate;
            // Compares the written length, before the gate shortens it: a note at 3 that lasts 1
            // beat joins one at 4. The pitch before is then handed on, otherwise 0.
            var joined = last is { } l && Math.Abs(l.Beat + l.Beats - n.Beat) < .02;
            sounds.Add((start, notePlayer.Play(voice, voiceName, n.Midi, seconds, Math.Min(1, n.Strength), joined ? last!.Value.Midi : 0)));
            last = n;
        }
        return sounds;
    }

    private static SoundSettings Singing(SoundSettings voice, char vowel)
    {
        var singing = new SoundSettings(voice);
        singing.Set("vowel", vowel.ToString());
        return singing;
    }

    /// <summary>
    /// The second round begins where the first ends, so the notes stay in order.
    /// </summary>
    private IEnumerable<SongNote> Repeated(List<SongNote> notes) =>
        song.IsLoop ? notes.Concat(notes.Select(n => n with { Beat = n.Beat + song.Length })) : notes;

    /// <summary>The gain that makes other tracks duck under the kick: 1 before it, 0 at its loudest, and soon 1 again.</summary>
    private float[] Pumping()
    {
        const int dip = (int)(PumpSeconds * StereoSound.Rate);
        const int attack = 96;
        var level = new float[length];
        Array.Fill(level, 1);
        foreach (var (name, track) in song.Tracks)
        {
            // A track with "pump" set drives the curve by its notes; the one curve goes to the
            // players of all tracks.
            if (track["pump"] == 0 || !song.Notes.TryGetValue(name, out var notes))
                continue;
            foreach (var n in Repeated(notes))
            {
                var start = song.Sample(n.Beat);
                // Full from a strength of about .83 on; .75 gives .9.
                var depth = Math.Min(1, n.Strength * 1.2);
                // The second limit keeps a late note from writing past the end.
                for (var i = 0; i < Math.Min(dip, length - start); i++)
                {
                    var rest = 1 - (double)i / dip;
                    // The dip deepens over 96 samples, as a sudden drop would click, then recovers
                    // along a square. Where two dips overlap, the deeper one counts.
                    level[start + i] = Math.Min(level[start + i], (float)(1 - rest * rest * Math.Min(1, (double)i / attack) * depth));
                }
            }
        }
        return level;
    }

    /// <summary>The value of a moving setting for each block of samples; null when it stays.</summary>
    private double[]? Moving(string track, string what)
    {
        var moves = song.Moves.Where(m => m.Track == track && m.What == what).ToArray();
        if (moves.Length == 0)
            return null;
        // Rounded up, so that a last block that isn't full has a value too.
        var values = new double[(length + TrackPlayer.MoveBlock - 1) / TrackPlayer.MoveBlock];
        Array.Fill(values, what == "cut" ? OpenFilter : 0);
        for (var i = 0; i < values.Length; i++)
        {
            var beat = song.BeatAt((double)i * TrackPlayer.MoveBlock);
            // Both rounds of a loop follow the same moves, which are written for the first.
            if (song.IsLoop)
                beat %= song.Length;
            foreach (var m in moves)
            {
                // The end is left out, so a move that starts there takes over cleanly, and one
                // without length is skipped before the division by it. Where moves overlap, the
                // later in the list wins.
                if (beat < m.Start || beat >= m.End)
                    continue;
                var share = (beat - m.Start) / (m.End - m.Start);
                // The filter moves by equal ratios, as pitch is heard: halfway from 500 to 6000 it
                // is at about 1732 and not 3250. The volume moves in a straight line.
                values[i] = what == "cut" ? m.From * Math.Pow(m.To / m.From, share) : m.From + (m.To - m.From) * share;
            }
        }
        return values;
    }
}
