namespace Zomvara.Engine;

/// <summary>Adds a part of a clip to a group's samples: at any pitch, from memory or a stream, through the voice's own filters.</summary>
internal sealed class ClipMixer
{
    /// <summary>A step of one sample, as <see cref="Voice.Position"/> counts.</summary>
    public const long One = 1L << 32;

    public const long MaxStep = 32 * One;
    public const long MaxStreamStep = 8 * One;

    private readonly float[] window = new float[(MixDesk.SliceFrames * (int)(MaxStep / One) + MixKernels.Reach + 1) * 2];
    private readonly float[] filtered = new float[MixDesk.SliceFrames * 2];
    private readonly float[] refiltered = new float[MixDesk.SliceFrames * 2];

    /// <summary>
    /// Makes the buffer for a stream. It has space for the samples of a slice at the highest pitch, and one more buffer from the callback.
    /// </summary>
    public static float[] NewStreamWindow() =>
        new float[(MixDesk.SliceFrames * (int)(MaxStreamStep / One) + MixKernels.Reach + AudioClip.StreamFrames) * 2];

    /// <summary>Empties the buffer of a stream, except for the silence before its first sample.</summary>
    public static void EmptyStream(Voice v)
    {
        v.StreamCount = MixKernels.Before;
        v.StreamWindow.AsSpan(0, MixKernels.Before * 2).Clear();
    }

    /// <summary>Adds the next samples of a voice to the target.</summary>
    public void Add(Voice v, Span<float> target, bool loops, Gain from, Gain to)
    {
        var filters = new VoiceFilters(v);
        if (filters == default && v.Filters == default)
        {
            AddPlain(v, target, loops, (from.Left * from.Fade, from.Right * from.Fade), (to.Left * to.Fade, to.Right * to.Fade));
            return;
        }
        var samples = filtered.AsSpan(0, target.Length);
        samples.Clear();
        AddPlain(v, samples, loops, (from.Left, from.Right), (to.Left, to.Right));
        if (filters == v.Filters)
        {
            filters.Run(ref v.Memory, samples);
            MixKernels.Add(samples, target, from.Fade, from.Fade, to.Fade, to.Fade);
            return;
        }
        // The old filters fade out, while the new ones continue from the same state and fade in.
        var changed = refiltered.AsSpan(0, target.Length);
        samples.CopyTo(changed);
        var before = v.Memory;
        v.Filters.Run(ref before, samples);
        MixKernels.Add(samples, target, from.Fade, from.Fade, 0, 0);
        filters.Run(ref v.Memory, changed);
        MixKernels.Add(changed, target, 0, 0, to.Fade, to.Fade);
        v.Filters = filters;
    }

    private void AddPlain(Voice v, Span<float> target, bool loops, (float Left, float Right) gain0, (float Left, float Right) gain1)
    {
        var (fraction, frames) = ((uint)v.Position, target.Length / 2);
        var straight = v.Step == One && fraction == 0;
        // The number of samples of the clip that are needed at this pitch.
        var reach = (int)(fraction + (frames - 1) * v.Step >> 32) + MixKernels.Reach + 1;
        if (v.Clip!.IsStream)
        {
            while (v.StreamCount < reach)
                v.StreamCount += v.Clip.ReadStream(v.StreamWindow.AsSpan(v.StreamCount * 2));
            Play(v.StreamWindow.AsSpan(straight ? MixKernels.Before * 2 : 0), target);
            var used = (int)(fraction + frames * v.Step >> 32);
            v.StreamCount -= used;
            v.StreamWindow.AsSpan(used * 2, v.StreamCount * 2).CopyTo(v.StreamWindow);
        }
        else if (straight)
            Play(v.Clip.Window(v.Position >> 32, frames, loops, window), target);
        else
            Play(v.Clip.Window((v.Position >> 32) - MixKernels.Before, reach, loops, window), target);

        void Play(ReadOnlySpan<float> samples, Span<float> target)
        {
            if (straight)
                MixKernels.Add(samples, target, gain0.Left, gain0.Right, gain1.Left, gain1.Right);
            else
                MixKernels.AddPitched(samples, fraction, v.Step, target, gain0.Left, gain0.Right, gain1.Left, gain1.Right);
        }
    }
}
