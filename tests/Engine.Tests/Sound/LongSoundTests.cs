/*
 * Compares clips that are read from files with the same samples held in memory, and checks that a
 * decoder can go on from a position in the middle. WriteWav and WriteOgg make files of known
 * content, Play renders a clip through the offline engine, and Read takes samples straight from a
 * SoundFile. Audio is one static engine, so a test that plays starts it in the mode it needs, and
 * Dispose stops it.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

/// <summary>Sounds that are read only around the moments that play must be the same as if they were in memory.</summary>
public sealed class LongSoundTests : IDisposable
{
    private const int Frequency = 8000;
    /// <summary>
    /// At 8000 samples a second this makes 5,600,000 samples, so the jump to 5,000,001 in Play lies
    /// inside the clip.
    /// </summary>
    private const int Seconds = 700;
    private const int NoiseSamples = 400_000;

    /// <summary>
    /// xUnit makes a new instance for each test case, so the fixed names a.wav and a.ogg don't
    /// collide between cases.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("sound").FullName;

    public void Dispose()
    {
        // Playback ends before the folder goes, because a clip that plays may still read from its
        // file.
        Audio.Stop();
        Headless.DeleteFolder(folder);
    }

    [Theory]
    [InlineData(1f)]
    [InlineData(1.37f)]
    public void A_long_file_plays_and_jumps_as_if_it_was_in_memory(float pitch)
    {
        var samples = new float[Seconds * Frequency];
        var random = new Random(1);
        // Noise makes a read that is off by one sample show up, and the fixed seed gives the same
        // noise in each run.
        for (var i = 0; i < samples.Length; i++)
            samples[i] = random.Next(-8000, 8000) / 16384f;
        var file = AudioClip.FromFile(WriteWav(samples));
        var memory = AudioClip.Create("memory", samples.Length, 1, Frequency, samples);
        Assert.Equal(memory.Samples, file.Samples);
        // Without this the file could be held whole in memory, and the comparison would prove
        // nothing.
        Assert.True(file.MaxBytes < memory.MaxBytes);

        var expected = Play(memory, pitch);
        // Two silent renders would be equal too, so one of them must contain sound.
        Assert.Contains(expected, static s => s != 0);
        Assert.Equal(expected, Play(file, pitch));
        // The editor reads it from start to end, and the rest after a jump.
        var (whole, part) = (new float[samples.Length], new float[1000]);
        file.GetData(whole, 0);
        Assert.Equal(samples, whole);
        // Only 400 of the 1000 places lie inside the clip, so the other 600 must be zero.
        file.GetData(part, samples.Length - 400);
        Assert.Equal([.. samples[^400..], .. new float[600]], part);
    }

    [Fact]
    public void A_device_hears_a_long_file_from_its_first_sample_and_after_a_jump()
    {
        // The value of a sample tells its position: 300 seconds in, it is 300 / 700, about 0.429.
        // The tolerance of 0.001 used below stands for 0.7 seconds of the song.
        float[] ramp = [.. Enumerable.Range(0, Seconds * Frequency).Select(static i => i / (float)(Seconds * Frequency))];
        var device = new SimulatedAudioDevice(480, 1, 0, 1);
        Audio.Start(AudioMode.Device, device);
        var source = new GameObject("song").AddComponent<AudioSource>();
        source.clip = AudioClip.FromFile(WriteWav(ramp));
        source.timeSamples = 300 * Frequency;
        source.Play();
        device.RunTo(0.1);
        Assert.Equal(300f / Seconds, device.Heard().Left, 0.001);

        source.clip.Prepare(600 * Frequency);
        source.timeSamples = 600 * Frequency;
        device.RunTo(0.2);
        Assert.Equal(600f / Seconds, device.Heard().Left, 0.001);
    }

    [Fact]
    public void A_file_that_is_shorter_than_it_claims_ends_where_it_ends()
    {
        var path = WriteOgg();
        // The block closes the file before it is written over.
        using (var file = SoundFile.Open(path))
            Assert.Equal(NoiseSamples, file.Frames);
        // Claims 3000 seconds, though the 400,000 frames last about 9. The claim is believed until
        // Load has read the file to its end and corrects the count.
        File.WriteAllBytes(path, OggPages.MoveEnd(File.ReadAllBytes(path), 3000 * 44100));
        var clip = AudioClip.FromFile(path);
        Assert.Equal(3000 * 44100, clip.Samples);
        clip.Load().Wait();
        // The last block may no longer be cut at the exact end. 8192 is the longest block in
        // Vorbis.
        Assert.InRange(clip.Samples, NoiseSamples, NoiseSamples + 8192);
    }

    [Theory]
    [InlineData("ogg")]
    [InlineData("mp3")]
    public void A_file_goes_on_from_any_sample_as_if_all_before_had_been_read(string format)
    {
        var path = format == "ogg" ? WriteOgg() : Path.Combine(AppContext.BaseDirectory, "Sound", "Fixtures", "tone.mp3");
        using var straight = SoundFile.Open(path);
        var samples = Read(straight, int.MaxValue);
        var frames = samples.Length / straight.Channels;
        using var jumping = SoundFile.Open(path);
        var random = new Random(2);
        // Besides 40 random frames this tries the first, the last and one past the end, where
        // nothing may be left to read.
        foreach (var at in Enumerable.Range(0, 40).Select(_ => random.Next(frames)).Append(0).Append(frames - 1).Append(frames + 1000))
        {
            jumping.GoTo(at);
            var from = Math.Min(at, frames) * straight.Channels;
            // The 5000 counts values and not frames, so in stereo it covers 2500 frames.
            Assert.Equal(samples[from..Math.Min(from + 5000, samples.Length)], Read(jumping, 5000));
        }
    }

    /// <summary>Begins in the middle, and then jumps back and forth and over the end of the loop.</summary>
    private static float[] Play(AudioClip clip, float pitch)
    {
        Audio.Start(AudioMode.Offline);
        var source = new GameObject("song").AddComponent<AudioSource>();
        source.clip = clip;
        source.pitch = pitch;
        source.loop = true;
        source.timeSamples = 100_003;
        source.Play();
        var heard = new List<float>();
        // A position is set after a block is rendered, so the first block starts at 100,003. The
        // last one starts 100 samples before the end and runs over the loop.
        foreach (var next in (int[])[5_000_001, 16_380, clip.Samples - 100, 0])
        {
            var stereo = new float[Audio.SampleRate];
            Audio.Render(stereo);
            heard.AddRange(stereo);
            source.timeSamples = next;
        }
        Audio.Stop();
        return [.. heard];
    }

    private static float[] Read(SoundFile file, int most)
    {
        var all = new List<float>();
        var some = new float[Math.Min(most, 5000)];
        // The slice keeps the total from passing the limit, and a read of 0 means the end.
        while (all.Count < most && file.Read(some.AsSpan(0, Math.Min(some.Length, most - all.Count))) is var got and > 0)
            all.AddRange(some[..got]);
        return [.. all];
    }

    /// <summary>
    /// Integer division makes the factor 0 for frames 0 to 19,999, 1 for 20,000 to 39,999, and so
    /// on.
    /// </summary>
    private string WriteOgg()
    {
        var random = new Random(3);
        // Noise and silence have blocks of both lengths.
        float[] sound = [.. Enumerable.Range(0, NoiseSamples).Select(i => i / 20_000 % 2 * (random.NextSingle() - 0.5f))];
        var path = Path.Combine(folder, "a.ogg");
        using var file = File.Create(path);
        VorbisWriter.Write(file, [sound, sound], 44100);
        return path;
    }

    private string WriteWav(float[] samples)
    {
        var path = Path.Combine(folder, "a.wav");
        using var to = new BinaryWriter(File.Create(path));
        to.Write("RIFF"u8);
        // Counts what follows this field: 36 bytes of headers and 4 for each sample.
        to.Write(36 + samples.Length * 4);
        to.Write("WAVEfmt "u8);
        to.Write(16);
        // Format code 3 means floating point, so the samples keep their exact values.
        to.Write((short)3);
        to.Write((short)1);
        to.Write(Frequency);
        to.Write(Frequency * 4);
        to.Write((short)4);
        to.Write((short)32);
        to.Write("data"u8);
        to.Write(samples.Length * 4);
        to.Write(System.Runtime.InteropServices.MemoryMarshal.AsBytes(samples.AsSpan()));
        return path;
    }
}
