/*
 * Brings a finished song to its target loudness, changing its samples in place. Run lets Brighten
 * cut the lows, add treble and measure the result, saturates the song at a fixed working level,
 * measures again and hands a first gain to SetLoudness, which refines it against the limiter
 * before applying it. The song is worked through in pieces, so filter memories and meters have to
 * carry over from one piece to the next. Both channels are processed without a check for mono, so
 * they must be separate arrays.
 */
namespace Zomvara.Content;

/// <summary>Masters a song: treble, saturation, and a limiter that brings it to its target loudness.</summary>
public static class Mastering
{
    private const double LowCut = 28;
    private const double Warmth = -15;

    /// <summary>The Ogg comes out up to 2 dB higher, and has to stay below -1.</summary>
    private const double Top = -3;

    private const float Presence = .35f;
    private const float Drive = 1.1f;
    private const int Window = 721;

    /// <summary>Pieces of this size stay in the processor's cache.</summary>
    private const int Piece = 8192;

    public static void Run(StereoSound song, double loudness, double air)
    {
        // Brighten has to run first, as its result sets the gain. Each song thus enters the
        // saturation at Warmth plus Drive, however loud its mix was.
        var gain = StereoSound.Gain(Warmth - Brighten(song, (float)air)) * Drive;
        var meter = new Loudness();
        for (var start = 0; start < song.Length; start += Piece)
        {
            var count = Math.Min(Piece, song.Length - start);
            var left = song.Left.AsSpan(start, count);
            var right = song.Right.AsSpan(start, count);
            Saturation.Run(left, gain, 1 / Drive);
            Saturation.Run(right, gain, 1 / Drive);
            meter.Add(left, right);
        }
        SetLoudness(song, loudness, StereoSound.Gain(loudness - meter.Value));
    }

    /// <returns>The loudness after that, in LUFS.</returns>
    private static double Brighten(StereoSound song, float air)
    {
        var low = Biquad.HighPass(LowCut);
        var middle = Biquad.BandPass(2800, .6);
        var high = Biquad.HighPass(2200, .5);
        // One pair per filter, left and right: 0 and 1 for low, 2 and 3 for middle, 4 and 5 for
        // high. Sharing a pair would mix up the filters' states.
        var memories = new Biquad.Memory[6];
        var meter = new Loudness();
        var a = new StereoSound(Piece);
        var b = new StereoSound(Piece);
        for (var start = 0; start < song.Length; start += Piece)
        {
            var count = Math.Min(Piece, song.Length - start);
            var left = song.Left.AsSpan(start, count);
            var right = song.Right.AsSpan(start, count);
            low.Run(left, right, ref memories[0], ref memories[1]);
            // The copies are taken after the low cut and filtered apart, then added on top of the
            // unfiltered song, so the treble is raised without removing the rest.
            foreach (var copy in (StereoSound[])[a, b])
            {
                left.CopyTo(copy.Left);
                right.CopyTo(copy.Right);
            }
            middle.Run(a.Left.AsSpan(0, count), a.Right, ref memories[2], ref memories[3]);
            high.Run(b.Left.AsSpan(0, count), b.Right, ref memories[4], ref memories[5]);
            StereoSound.AddScaled(a.Left.AsSpan(0, count), left, Presence);
            StereoSound.AddScaled(a.Right.AsSpan(0, count), right, Presence);
            StereoSound.AddScaled(b.Left.AsSpan(0, count), left, air);
            StereoSound.AddScaled(b.Right.AsSpan(0, count), right, air);
            meter.Add(left, right);
        }
        return meter.Value;
    }

    /// <summary>The limiter takes some loudness away, so the gain is found in a few steps.</summary>
    private static void SetLoudness(StereoSound song, double loudness, float gain)
    {
        // The peaks are found once, which holds because the song stays unchanged until the last
        // loop; the passes multiply copies.
        var limiter = new Limiter(Limiter.Peaks(song), Top, Window);
        var left = new float[Limiter.Piece];
        var right = new float[Limiter.Piece];
        for (var pass = 0; pass < 2; pass++)
        {
            var meter = new Loudness();
            for (var start = 0; start < song.Length; start += Limiter.Piece)
            {
                var gains = limiter.Gains(start, gain);
                var l = left.AsSpan(0, gains.Length);
                var r = right.AsSpan(0, gains.Length);
                song.Left.AsSpan(start, gains.Length).CopyTo(l);
                song.Right.AsSpan(start, gains.Length).CopyTo(r);
                Limiter.Multiply(l, gains);
                Limiter.Multiply(r, gains);
                meter.Add(l, r);
            }
            // The limiter's gains leave out the gain itself, so its decibels are added to what the
            // meter heard. For a target of -14, a gain of 2 (6.02 dB) and a reading of -20.5, the
            // miss is .48 dB and the gain becomes about 2.11.
            var miss = loudness - 20 * Math.Log10(gain) - meter.Value;
            if (Math.Abs(miss) < .05)
                break;
            gain *= StereoSound.Gain(miss);
        }
        for (var start = 0; start < song.Length; start += Limiter.Piece)
        {
            // The gains are a view of the limiter's own buffer and must be used up before the next
            // call.
            var gains = limiter.Gains(start, gain);
            Limiter.Multiply(song.Left.AsSpan(start, gains.Length), gains);
            Limiter.Multiply(song.Right.AsSpan(start, gains.Length), gains);
        }
        // The limiter already counted on this gain, so scaling comes last and keeps the peaks
        // under Top.
        song.Scale(gain);
    }
}
