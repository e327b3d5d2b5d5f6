namespace Zomvara.Engine;

/// <summary>
/// The part of the sound that runs on the audio thread. It takes orders, starts and ends voices at exact samples, and mixes them in groups.
/// It takes no lock and allocates nothing. It has two clocks that count samples: the device's, and the game's, which stops in a pause.
/// </summary>
internal sealed class MixDesk
{
    public const int SliceFrames = 512;

    /// <summary>The length of the fade when a sound is cut off: too short to notice, but long enough to avoid a click.</summary>
    public const int FadeFrames = 64;

    /// <summary>The number of past output samples that are kept, for spectrum displays.</summary>
    public const int RecentFrames = 16384;

    private const int MaxVoices = 4096;

    /// <summary>So many voices are heard at once. The others go on in silence: mixing thousands would take longer than they play.</summary>
    private const int MaxHeard = 512;

    private const int MixedWithoutDevice = Audio.SampleRate / 20;
    private const int MaxPauses = 64;
    private const int MaxRemnants = 64;

    /// <summary>
    /// A sound that starts in the middle of its clip, like a song after a jump, skips the samples of a late start up to this limit.
    /// </summary>
    private const int CatchUpFrames = Audio.SampleRate / 4;

    public readonly SoundOrderQueue Orders = new();

    /// <summary>When true, sounds begin and end in time, but nothing is decoded or mixed.</summary>
    public readonly bool Silent;

    private readonly List<AudioNote>? notes;
    private readonly Voice[] voices = new Voice[MaxVoices];
    private int heard;
    private bool isBehind;
    private readonly (long At, bool Pause)[] pauses = new (long, bool)[MaxPauses];
    private readonly ClipMixer clips = new();

    /// <summary>Copies of voices that jumped or restarted. What they played before fades out beside what they play now.</summary>
    private readonly Voice[] remnants = [.. Enumerable.Range(0, MaxRemnants).Select(static _ => new Voice())];

    /// <summary>Just below 1, where a device would clip.</summary>
    internal const float FullScale = 0.98f;

    private readonly float[] recent = new float[RecentFrames * 2];
    private readonly Limiter limiter = new(FullScale);
    private volatile AudioMixer mixer_ = new();
    private int voiceCount;
    private int pauseCount;
    private int remnantCount;
    private bool paused;
    private long resumedAt = long.MinValue / 2;
    private float listenerGain = 1;
    private long deviceFrames;
    private long gameFrames;
    private long slip;

    public MixDesk(bool silent, List<AudioNote>? notes)
    {
        Silent = silent;
        this.notes = notes;
    }

    /// <summary>Samples mixed so far.</summary>
    public long DeviceFrames => Volatile.Read(ref deviceFrames);

    /// <summary>
    /// Samples that the game's sounds played too long because an order to pause came late, less those that a late order to resume took
    /// back.
    /// </summary>
    public long Slip => Volatile.Read(ref slip);

    public AudioMixer Mixer
    {
        get => mixer_;
        set => mixer_ = value;
    }

    /// <summary>
    /// Mixes every kind of sound once without output, so that the code is compiled before the audio thread needs it. It takes about 50 ms.
    /// </summary>
    public static void WarmUp()
    {
        var desk = new MixDesk(silent: false, null);
        var noise = AudioClip.Create(
            "",
            SliceFrames * 8,
            2,
            Audio.SampleRate,
            [.. Enumerable.Range(0, SliceFrames * 16).Select(i => i % 7 - 3f)]
        );
        var stream = AudioClip.CreateStreaming("", SliceFrames * 8, 1, Audio.SampleRate, data => Array.Clear(data));
        foreach (
            var (clip, pitch, filter) in new[]
            {
                (noise, 1f, 0f),
                (noise, 1.5f, 0f),
                (noise, 1f, 1000f),
                (stream, 1f, 0f),
                (stream, 1.5f, 0f),
            }
        )
        {
            var voice = new Voice
            {
                Pitch = pitch,
                LowPass = filter,
                HighPass = filter,
                StreamWindow = ClipMixer.NewStreamWindow(),
            };
            desk.Orders.Send(
                new SoundOrder
                {
                    Kind = SoundOrderKind.Start,
                    Voice = voice,
                    Clip = clip,
                    At = SliceFrames / 2,
                    Run = 1,
                }
            );
            desk.Orders.Send(
                new SoundOrder
                {
                    Kind = SoundOrderKind.Seek,
                    Voice = voice,
                    Run = 1,
                }
            );
            desk.Orders.Send(
                new SoundOrder
                {
                    Kind = SoundOrderKind.SetEnd,
                    Voice = voice,
                    At = SliceFrames * 4,
                    Run = 1,
                }
            );
        }
        desk.Mix(new float[SliceFrames * 2 * 10]);
    }

    /// <summary>Mixes the next samples. Must never be called by two threads at once.</summary>
    public void Mix(Span<float> output) => Run(output.Length / 2, output);

    /// <summary>Advances the time without output.</summary>
    public void Skip(long frames) => Run(frames, default);

    /// <summary>
    /// Advances the time without output, and mixes only the last moment, so that it is known how loud the music is now. Otherwise a long frame
    /// with many sounds would make the next one longer still.
    /// </summary>
    public void CatchUp(long frames)
    {
        isBehind = true;
        Run(Math.Max(frames - MixedWithoutDevice, 0), default);
        isBehind = false;
        Run(Math.Min(frames, MixedWithoutDevice), default);
    }

    /// <summary>Copies the last output samples of one channel, in order.</summary>
    public void CopyRecent(Span<float> samples, int channel)
    {
        var end = DeviceFrames;
        for (var i = 0; i < samples.Length; i++)
            samples[i] = recent[(end - samples.Length + i & RecentFrames - 1) * 2 + (channel & 1)];
    }

    private void Run(long frames, Span<float> output)
    {
        TakeOrders();
        while (frames > 0)
        {
            ApplyPauses();
            var count = (int)Math.Min(frames, Silent ? Audio.SampleRate : SliceFrames);
            var (before, after) = ListenerFade(ref count);
            MixVoices(count, before, after);
            if (!Silent)
                MixGroups(count, output.IsEmpty ? default : output[..(count * 2)]);
            if (!output.IsEmpty)
                output = output[(count * 2)..];
            if (!paused)
                Volatile.Write(ref gameFrames, gameFrames + count);
            Volatile.Write(ref deviceFrames, deviceFrames + count);
            frames -= count;
        }
    }

    private void TakeOrders()
    {
        while (Orders.TryRead(out var order))
        {
            var v = order.Voice;
            // Orders for an earlier start of this voice are too late.
            if (v is null || order.Kind == SoundOrderKind.Start || v.Listed && v.Run == order.Run)
                Follow(order);
            // As with the run, the new position must be there before this number.
            if (order.Kind == SoundOrderKind.Seek)
                Volatile.Write(ref v!.SeeksDone, order.Seek);
        }
    }

    private void Follow(in SoundOrder order)
    {
        var v = order.Voice;
        switch (order.Kind)
        {
            case SoundOrderKind.Start:
                Start(order);
                break;
            case SoundOrderKind.MoveStart:
                LeaveRemnant(v!);
                v!.StartAt = order.At;
                v.StartTime = order.Time;
                v.Started = false;
                break;
            case SoundOrderKind.SetEnd:
                // An end that was set too late fades from now on.
                if (v!.Started && !v.Held && order.At < gameFrames + FadeFrames)
                    FadeOut(v, hold: false);
                else
                {
                    v.EndAt = order.At;
                    Rise(v);
                }
                break;
            case SoundOrderKind.Seek:
                Seek(v!, order);
                break;
            case SoundOrderKind.Stop:
                FadeOut(v!, hold: false);
                break;
            case SoundOrderKind.Hold:
                FadeOut(v!, hold: true);
                break;
            case SoundOrderKind.GoOn:
                v!.Held = v.HoldAfterFade = false;
                v.FadeLeft = 0;
                Rise(v);
                break;
            case SoundOrderKind.PauseGame or SoundOrderKind.ResumeGame:
                if (pauseCount == MaxPauses)
                    ApplyPause(0);
                pauses[pauseCount++] = (order.At, order.Kind == SoundOrderKind.PauseGame);
                break;
        }
    }

    private void Start(in SoundOrder order)
    {
        var v = order.Voice!;
        if (!v.Listed)
        {
            if (voiceCount == MaxVoices && !MakeRoom(v.Priority))
            {
                Volatile.Write(ref v.EndedRun, order.Run);
                return;
            }
            voices[voiceCount++] = v;
            v.Listed = true;
        }
        else
            LeaveRemnant(v);
        v.Clip = order.Clip;
        v.Started = v.Held = v.HoldAfterFade = false;
        v.StartAt = order.At;
        v.StartTime = order.Time;
        v.EndAt = Voice.Never;
        v.FadeLeft = 0;
        v.Position = order.Position;
        if (order.Clip!.IsStream && !Silent)
            ClipMixer.EmptyStream(v);
        v.Memory = default;
        Volatile.Write(ref v.Heard, 0);
        // The game's thread reads the voice's position as soon as it sees this number.
        Volatile.Write(ref v.Run, order.Run);
        if (order.Clip!.IsStream && order.Position > 0)
            order.Clip.SetStreamPosition((int)(order.Position >> 32));
    }

    private void Seek(Voice v, in SoundOrder order)
    {
        LeaveRemnant(v);
        v.RiseLeft = FadeFrames;
        v.Position = order.Position;
        // The position was meant for an earlier or later moment than the mixer has reached, so the difference is added.
        var late = v.IgnorePause || order.At == Voice.Now ? 0 : gameFrames - order.At;
        if (v.Started && Math.Abs(late) <= CatchUpFrames)
            v.Position = Math.Max(0, v.Position + late * Step(v));
        if (v.Clip!.IsStream && !Silent)
        {
            ClipMixer.EmptyStream(v);
            v.Clip.SetStreamPosition((int)(v.Position >> 32));
        }
        if (v.Started)
            Volatile.Write(ref v.Heard, v.Position);
    }

    private static void FadeOut(Voice v, bool hold)
    {
        v.HoldAfterFade = hold;
        if (!v.Held)
            v.FadeLeft = v.Started ? FadeFrames : 1;
        else if (!hold)
        {
            v.Held = false;
            v.FadeLeft = 1;
        }
    }

    /// <summary>Fades a voice back in from its current fade.</summary>
    private static void Rise(Voice v) => v.RiseLeft = Math.Max(v.RiseLeft, (int)((1 - v.Gain.Fade) * FadeFrames));

    /// <summary>Ends the voice with the lowest priority, if that is lower than the new one's.</summary>
    private bool MakeRoom(int priority)
    {
        var lowest = 0;
        for (var i = 1; i < voiceCount; i++)
            if (voices[i].Priority > voices[lowest].Priority)
                lowest = i;
        if (voices[lowest].Priority <= priority)
            return false;
        LeaveRemnant(voices[lowest]);
        Remove(lowest);
        return true;
    }

    private void Remove(int index)
    {
        var v = voices[index];
        v.Listed = false;
        v.Clip = null;
        Volatile.Write(ref v.Heard, 0);
        Volatile.Write(ref v.EndedRun, v.Run);
        voices[index] = voices[--voiceCount];
        voices[voiceCount] = null!;
    }

    private void LeaveRemnant(Voice v)
    {
        if (Silent || !v.Started || v.Held || paused && !v.IgnorePause || v.Clip!.IsStream || remnantCount == MaxRemnants)
            return;
        remnants[remnantCount++].ContinueFrom(v);
    }

    private void ApplyPauses()
    {
        while (pauseCount > 0 && pauses[0].At <= deviceFrames)
            ApplyPause(deviceFrames - pauses[0].At);
    }

    private void ApplyPause(long late)
    {
        if (paused != pauses[0].Pause)
        {
            paused = pauses[0].Pause;
            if (!paused)
                resumedAt = deviceFrames;
            if (late > 0)
                Volatile.Write(ref slip, slip + (paused ? late : -late));
        }
        Array.Copy(pauses, 1, pauses, 0, --pauseCount);
    }

    /// <summary>
    /// The fade of the game's sounds before and after a pause. It shortens the slice so that it ends where a fade begins or ends.
    /// </summary>
    private (float Before, float After) ListenerFade(ref int count)
    {
        var since = deviceFrames - resumedAt;
        if (pauseCount > 0)
        {
            var left = pauses[0].At - deviceFrames;
            if (paused || !pauses[0].Pause)
                count = (int)Math.Min(count, left);
            else if (left > FadeFrames)
                count = (int)Math.Min(count, left - FadeFrames);
            else
            {
                count = (int)Math.Min(count, left);
                return ((float)left / FadeFrames, (float)(left - count) / FadeFrames);
            }
        }
        if (since >= FadeFrames)
            return (1, 1);
        count = (int)Math.Min(count, FadeFrames - since);
        return ((float)since / FadeFrames, (float)(since + count) / FadeFrames);
    }

    private void MixVoices(int count, float before, float after)
    {
        heard = isBehind ? MaxHeard : 0;
        for (var i = 0; i < voiceCount; i++)
        {
            var v = voices[i];
            if (!Play(v, count, v.IgnorePause ? 1 : before, v.IgnorePause ? 1 : after))
                Remove(i--);
        }
        for (; remnantCount > 0; remnantCount--)
        {
            var r = remnants[remnantCount - 1];
            if (r.Step > 0)
                clips.Add(r, Bus(r.Group)[..(Math.Min(count, FadeFrames) * 2)], r.Loop, r.Gain, r.Gain with { Fade = 0 });
            r.Clip = null;
        }
    }

    /// <summary>Mixes a voice for this slice. Returns false once the voice has ended.</summary>
    private bool Play(Voice v, int count, float before, float after)
    {
        var isPaused = paused && !v.IgnorePause;
        // A voice that is silent needs no fade.
        if (v.FadeLeft > 0 && (isPaused || !v.Started))
            return v.Held = v.HoldAfterFade;
        if (v.Held || isPaused)
            return true;
        var (left, right) = Gains(v);
        var step = Step(v);
        if (step == 0)
        {
            left = 0;
            right = 0;
        }
        var from = 0;
        if (!v.Started)
        {
            if (!MayStart(v, count, ref from))
                return true;
            v.Started = true;
            v.Gain = new Gain(left, right, 1);
            v.Filters = new VoiceFilters(v);
            // A start in the middle of a clip needs a fade to avoid a click.
            v.RiseLeft = v.Position > 0 ? FadeFrames : 0;
        }
        // A voice whose pitch falls to 0 keeps its last speed while it fades.
        if (step > 0 || v.Gain is { Left: 0, Right: 0 })
            v.Step = step;

        // Samples until the voice's end, of which the last ones fade.
        var end = v.EndAt == Voice.Never || paused && v.EndAt > gameFrames ? long.MaxValue / 2 : v.EndAt - gameFrames;
        if (v.FadeLeft > 0)
            end = Math.Min(end, v.FadeLeft);
        var to = (int)Math.Clamp(end, from, count);
        var knee = (int)Math.Clamp(end - FadeFrames, from, to);
        var risen = Math.Min(from + v.RiseLeft, to);

        var plays =
            Piece(from, Math.Min(risen, knee)) && Piece(Math.Min(risen, knee), Math.Max(risen, knee)) && Piece(Math.Max(risen, knee), to);
        v.Gain = GainAt(to);
        v.RiseLeft = Math.Max(v.RiseLeft - (to - from), 0);
        Volatile.Write(ref v.Heard, v.Position);

        if (v.FadeLeft > 0)
        {
            v.FadeLeft = Math.Max(v.FadeLeft - count, 0);
            if (v.FadeLeft == 0)
                return plays && (v.Held = v.HoldAfterFade);
        }
        return plays && end > count;

        bool Piece(int first, int last) => last <= first || MixPiece(v, first, last, GainAt(first), GainAt(last));

        Gain GainAt(int at)
        {
            var share = to > from ? (float)(at - from) / (to - from) : 1;
            var fade = (before + (after - before) * at / count) * Math.Clamp((float)(end - at) / FadeFrames, 0, 1);
            if (v.RiseLeft > 0)
                fade *= 1 - (float)Math.Max(v.RiseLeft - (at - from), 0) / FadeFrames;
            return new Gain(v.Gain.Left + (left - v.Gain.Left) * share, v.Gain.Right + (right - v.Gain.Right) * share, fade);
        }
    }

    private bool MayStart(Voice v, int count, ref int from)
    {
        var late = 0L;
        if (v.StartAt == Voice.Now)
        {
            // A sound whose file is still being opened waits for it, so that its beginning isn't lost.
            if (!Silent && v.Clip!.ReadyFrames == 0 && v.Clip.LoadState == AudioLoadState.Loading)
                return false;
        }
        else
        {
            if (paused && v.StartAt > gameFrames)
                return false;
            late = gameFrames - v.StartAt;
            if (late + count <= 0)
                return false;
            if (late < 0)
                from = (int)-late;
            else if (v.Position > 0 && late <= CatchUpFrames)
                v.Position += late * Step(v);
        }
        notes?.Add(
            new AudioNote(
                v.Clip!.Name,
                v.StartAt == Voice.Now || late > 0 ? (double)gameFrames / Audio.SampleRate : v.StartTime,
                v.Volume,
                v.Pitch,
                v.Pan,
                v.Group?.Name ?? ""
            )
        );
        return true;
    }

    private static (float Left, float Right) Gains(Voice v)
    {
        var volume = v.Mute ? 0 : v.Volume;
        var pan = Math.Clamp(v.Pan, -1, 1);
        return (volume * Math.Min(1, 1 - pan), volume * Math.Min(1, 1 + pan));
    }

    private static long Step(Voice v)
    {
        var max = v.Clip!.IsStream ? ClipMixer.MaxStreamStep : ClipMixer.MaxStep;
        return (long)Math.Clamp(Math.Round((double)v.Pitch * v.Clip.Frequency / Audio.SampleRate * ClipMixer.One), 0, max);
    }

    private bool MixPiece(Voice v, int from, int to, Gain gain0, Gain gain1)
    {
        var clip = v.Clip!;
        var step = v.Step;
        if (step == 0)
            return true;
        var frames = to - from;
        var length = (long)clip.Samples << 32;
        var loops = v.Loop && length > 0;
        if (!loops)
            frames = (int)Math.Min(frames, Math.Max((length - v.Position + step - 1) / step, 0));
        if (frames > 0)
        {
            if (!Silent && (clip.IsStream || (!gain0.IsSilent || !gain1.IsSilent) && heard++ < MaxHeard))
                clips.Add(v, Bus(v.Group)[(from * 2)..((from + frames) * 2)], loops, gain0, gain1);
            v.Position += frames * step;
        }
        if (!loops)
            return v.Position < length;
        if (v.Position >= length)
        {
            v.Position %= length;
            if (clip.IsStream)
                clip.SetStreamPosition((int)(v.Position >> 32));
        }
        return true;
    }

    private Span<float> Bus(AudioGroup? group)
    {
        var mixer = Mixer;
        return (group is not null && group.Mixer == mixer ? group : mixer.Master).Bus();
    }

    private void MixGroups(int count, Span<float> output)
    {
        var mixer = Mixer;
        foreach (var group in mixer.ChildrenFirst)
            group.Finish(count);
        var sum = mixer.Master.Output(count);
        var volume = Audio.Volume;
        for (var i = 0; i < count; i++)
        {
            var gain = listenerGain + (volume - listenerGain) * (i + 1) / count;
            sum[i * 2] *= gain;
            sum[i * 2 + 1] *= gain;
        }
        listenerGain = volume;
        limiter.Process(sum);
        if (!output.IsEmpty)
            sum.CopyTo(output);
        for (var i = 0; i < count; i++)
        {
            var at = (int)(deviceFrames + i & RecentFrames - 1) * 2;
            recent[at] = sum[i * 2];
            recent[at + 1] = sum[i * 2 + 1];
        }
    }
}
