namespace Zomvara.Engine;

/// <summary>Adds stretches of clips to what a group plays: at any pitch, from memory or a stream, through a voice's own filters.</summary>
internal sealed class ClipMixer
{
    /// <summary>A step of one sample, as <see cref="Voice.Position"/> counts.</summary>
    public const long One = 1L << 32;

    public const long MaxStep = 32 * One;
    public const long MaxStreamStep = 8 * One;

    private readonly float[] window = new float[(MixDesk.SliceFrames * (int)(MaxStep / One) + MixKernels.Reach + 1) * 2];
    private readonly float[] filtered = new float[MixDesk.SliceFrames * 2];
    private readonly float[] refiltered = new float[MixDesk.SliceFrames * 2];

    /// <summary>Room for the longest reach and one more helping from the callback.</summary>
    public static float[] NewStreamWindow() => new float[(MixDesk.SliceFrames * (int)(MaxStreamStep / One) + MixKernels.Reach + AudioClip.StreamFrames) * 2];

    /// <summary>Before a stream's first sample there is silence.</summary>
    public static void EmptyStream(Voice v)
    {
        v.StreamCount = MixKernels.Before;
        v.StreamWindow.AsSpan(0, MixKernels.Before * 2).Clear();
    }

    /// <summary>The next samples of a voice, as many as the target holds.</summary>
    public void Add(Voice v, Span<float> target, bool loops, (float Left, float Right) gain0, (float Left, float Right) gain1)
    {
        var filters = new VoiceFilters(v);
        if (filters == default && v.Filters == default)
        {
            AddPlain(v, target, loops, gain0, gain1);
            return;
        }
        var samples = filtered.AsSpan(0, target.Length);
        samples.Clear();
        AddPlain(v, samples, loops, gain0, gain1);
        if (filters == v.Filters)
        {
            filters.Run(v, samples);
            MixKernels.Add(samples, target, 1, 1, 1, 1);
            return;
        }
        // The old filters fade out while the new ones, which go on from the same state, fade in.
        var changed = refiltered.AsSpan(0, target.Length);
        samples.CopyTo(changed);
        var state = (v.LowLeft, v.LowRight, v.HighLeft, v.HighRight);
        v.Filters.Run(v, samples);
        MixKernels.Add(samples, target, 1, 1, 0, 0);
        (v.LowLeft, v.LowRight, v.HighLeft, v.HighRight) = state;
        filters.Run(v, changed);
        MixKernels.Add(changed, target, 0, 0, 1, 1);
        v.Filters = filters;
    }

    /// <summary>A stretch of a clip that is in memory.</summary>
    public void Add(AudioClip clip, long position, long step, bool loops, Span<float> target, (float Left, float Right) gain0, (float Left, float Right) gain1)
    {
        var (first, fraction, frames) = (position >> 32, (uint)position, target.Length / 2);
        if (step == One && fraction == 0)
            MixKernels.Add(clip.Window(first, frames, loops, window), target, gain0.Left, gain0.Right, gain1.Left, gain1.Right);
        else
            MixKernels.AddPitched(clip.Window(first - MixKernels.Before, Reach(fraction, step, frames), loops, window), fraction, step, target,
                gain0.Left, gain0.Right, gain1.Left, gain1.Right);
    }

    private void AddPlain(Voice v, Span<float> target, bool loops, (float Left, float Right) gain0, (float Left, float Right) gain1)
    {
        if (v.Clip!.IsStream) AddStream(v, target, gain0, gain1);
        else Add(v.Clip, v.Position, v.Step, loops, target, gain0, gain1);
    }

    /// <summary>Keeps a stretch of the stream, from a little before the position to the last sample that is reached.</summary>
    private static void AddStream(Voice v, Span<float> target, (float Left, float Right) gain0, (float Left, float Right) gain1)
    {
        var (fraction, frames) = ((uint)v.Position, target.Length / 2);
        var reach = Reach(fraction, v.Step, frames);
        while (v.StreamCount < reach) v.StreamCount += v.Clip!.ReadStream(v.StreamWindow.AsSpan(v.StreamCount * 2));
        ReadOnlySpan<float> samples = v.StreamWindow;
        if (v.Step == One && fraction == 0) MixKernels.Add(samples.Slice(MixKernels.Before * 2, frames * 2), target, gain0.Left, gain0.Right, gain1.Left, gain1.Right);
        else MixKernels.AddPitched(samples, fraction, v.Step, target, gain0.Left, gain0.Right, gain1.Left, gain1.Right);
        var used = (int)(fraction + frames * v.Step >> 32);
        v.StreamCount -= used;
        v.StreamWindow.AsSpan(used * 2, v.StreamCount * 2).CopyTo(v.StreamWindow);
    }

    /// <summary>Samples of the clip that so many samples at this pitch are made from.</summary>
    private static int Reach(uint fraction, long step, int frames) => (int)(fraction + (frames - 1) * step >> 32) + MixKernels.Reach + 1;
}
