namespace Zomvara.Content;

/// <summary>
/// Plays the notes of one track with its filters, volume and width, piece by piece: a piece stays in the processor's cache, a whole song
/// wouldn't.
/// </summary>
public sealed class TrackPlayer(
    SoundSettings track,
    List<(int Start, StereoSound Sound)> notes,
    double[]? cut,
    double[]? volume,
    float[] pump
)
{
    /// <summary>Moving settings have a new value after so many samples.</summary>
    public const int MoveBlock = 256;

    /// <summary>The most samples of a piece.</summary>
    public const int Piece = 64 * MoveBlock;
    private const int Ringing = 4800;
    private const int Late = (int)(.011 * StereoSound.Rate);

    private readonly float[] left = new float[Piece];
    private readonly float[] right = new float[Piece];
    private readonly float[] late = new float[Late + Piece];
    private readonly Biquad low = Biquad.HighPass(track.Get("hp", 20));
    private readonly Biquad lateLow = Biquad.HighPass(350);
    private Biquad.Memory leftCut;
    private Biquad.Memory rightCut;
    private Biquad.Memory leftLow;
    private Biquad.Memory rightLow;
    private Biquad.Memory lateMemory;

    /// <summary>The first note that may still sound.</summary>
    private int first;
    private int silentFrom;

    /// <summary>Plays the next piece. All pieces must be played in their order.</summary>
    /// <param name="targets">Where the track goes, and how loud.</param>
    public void Play(int start, int count, params ReadOnlySpan<(StereoSound To, float Gain)> targets)
    {
        if (notes[0].Start >= start + count)
            return;
        Array.Clear(left);
        Array.Clear(right);
        for (var i = first; i < notes.Count && notes[i].Start < start + count; i++)
        {
            var end = notes[i].Start + notes[i].Sound.Length;
            if (end > start)
                AddNote(notes[i], start, count);
            else if (i == first)
                first++;
            silentFrom = Math.Max(silentFrom, end + Ringing);
        }
        if (start >= silentFrom)
            return;
        Treat(start, count);
        var pan = (float)track["pan"];
        foreach (var (to, gain) in targets)
        {
            if (gain == 0)
                continue;
            StereoSound.AddScaled(left.AsSpan(0, count), to.Left.AsSpan(start, count), gain * Math.Min(1, 1 - pan));
            StereoSound.AddScaled(right.AsSpan(0, count), to.Right.AsSpan(start, count), gain * Math.Min(1, 1 + pan));
        }
    }

    private void AddNote((int Start, StereoSound Sound) note, int start, int count)
    {
        var skip = Math.Max(0, start - note.Start);
        var at = Math.Max(0, note.Start - start);
        var part = Math.Min(note.Sound.Length - skip, count - at);
        StereoSound.AddScaled(note.Sound.Left.AsSpan(skip, part), left.AsSpan(at, part), 1);
        StereoSound.AddScaled(note.Sound.Right.AsSpan(skip, part), right.AsSpan(at, part), 1);
    }

    private void Treat(int start, int count)
    {
        var l = left.AsSpan(0, count);
        var r = right.AsSpan(0, count);
        for (var at = 0; at < count && cut is not null; at += MoveBlock)
        {
            var filter = Biquad.LowPass(cut[(start + at) / MoveBlock], .8);
            var end = Math.Min(count, at + MoveBlock);
            filter.Run(l[at..end], r[at..end], ref leftCut, ref rightCut);
        }
        for (var i = 0; i < count && volume is not null; i++)
        {
            var block = (start + i) / MoveBlock;
            var rest = (double)(i % MoveBlock) / MoveBlock;
            var gain = StereoSound.Gain(volume[block] + rest * (volume[Math.Min(block + 1, volume.Length - 1)] - volume[block]));
            l[i] *= gain;
            r[i] *= gain;
        }
        var duck = (float)track["duck"];
        for (var i = 0; i < count && duck > 0; i++)
        {
            var gain = 1 - duck * (1 - pump[start + i]);
            l[i] *= gain;
            r[i] *= gain;
        }
        if (track["hp"] > 0)
            low.Run(l, r, ref leftLow, ref rightLow);
        if (track["wide"] > 0)
            Widen(l, r, (float)track["wide"]);
    }

    /// <summary>
    /// Widens the stereo image: a delayed copy is added on the left and subtracted on the right, so it cancels out in mono.
    /// </summary>
    private void Widen(Span<float> l, Span<float> r, float amount)
    {
        var copy = late.AsSpan(Late, l.Length);
        for (var i = 0; i < l.Length; i++)
            copy[i] = (l[i] + r[i]) / 2;
        lateLow.Run(copy, ref lateMemory);
        StereoSound.AddScaled(late.AsSpan(0, l.Length), l, amount);
        StereoSound.AddScaled(late.AsSpan(0, l.Length), r, -amount);
        late.AsSpan(l.Length, Late).CopyTo(late);
    }
}
