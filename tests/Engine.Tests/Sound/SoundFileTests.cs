/*
 * Writes sound files that are right, damaged or make false claims, loads them as clips and checks
 * the samples, their count and the lines in the log. Read loads a clip and then runs one frame,
 * because warnings about a file reach the log only there. The log and the engine are static, so
 * the constructor hooks into them and Dispose undoes that. OggPages seals the pages it changes
 * with new checksums, so that the false claims get as far as the decoder.
 */
using System.Text;
using Xunit;

namespace Zomvara.Engine.Tests;

public sealed class SoundFileTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("sound").FullName;
    private readonly List<string> lines = [];
    /// <summary>
    /// Kept in a field so that Dispose removes the very delegate that was added.
    /// </summary>
    private readonly Action<LogKind, string, string> listen;

    public SoundFileTests()
    {
        Audio.Start(AudioMode.Offline);
        // Messages of all kinds are kept, so a test that expects one line also fails on an extra
        // one of another kind.
        listen = (kind, text, stack) => lines.Add(text);
        Log.Written += listen;
    }

    public void Dispose()
    {
        Log.Written -= listen;
        Audio.Stop();
        Headless.DeleteFolder(folder);
    }

    /// <summary>
    /// Replaces a file of the same name, which the tests that write many versions in a row rely on.
    /// </summary>
    private string Write(string name, byte[] bytes)
    {
        var path = Path.Combine(folder, name);
        File.WriteAllBytes(path, bytes);
        return path;
    }

    /// <summary>Reads a clip. Warnings about its file are logged in the next frame.</summary>
    private static void Read(AudioClip clip)
    {
        clip.Load().Wait();
        // Moves the clock by nothing, but runs the frame in which the warnings are logged.
        Audio.Advance(0);
    }

    private static float[] Samples(AudioClip clip)
    {
        // Comes before the array is made, because loading can correct the number of samples.
        Read(clip);
        var samples = new float[clip.Samples * clip.Channels];
        clip.GetData(samples, 0);
        return samples;
    }

    /// <summary>Makes a WAV file, whose header can have a wrong size.</summary>
    private static byte[] Wav(int code, int bits, int channels, byte[] samples, uint? claimed = null)
    {
        var file = new MemoryStream();
        using var to = new BinaryWriter(file);
        to.Write("RIFF"u8);
        to.Write(36 + samples.Length);
        to.Write("WAVEfmt "u8);
        to.Write(16);
        to.Write((short)code);
        to.Write((short)channels);
        to.Write(44100);
        // Bytes per second, which is 176,400 for 16 bits in stereo.
        to.Write(44100 * channels * bits / 8);
        to.Write((short)(channels * bits / 8));
        to.Write((short)bits);
        to.Write("data"u8);
        // Only the size of the data can be false. The size at the start of the file stays true.
        to.Write(claimed ?? (uint)samples.Length);
        to.Write(samples);
        return file.ToArray();
    }

    /// <summary>
    /// Samples of 8 bits have no sign and their middle at 128, so 192 becomes 64 / 128 = 0.5 and 0
    /// becomes -1. The wider ones are signed with the low byte first: 0x4000 / 32768 is 0.5 too.
    /// </summary>
    [Theory]
    [InlineData(1, 8, new byte[] { 128, 192, 0 }, new[] { 0, 0.5f, -1 })]
    [InlineData(1, 16, new byte[] { 0, 0x40, 0, 0x80 }, new[] { 0.5f, -1 })]
    [InlineData(1, 24, new byte[] { 0, 0, 0x40, 0, 0, 0x80 }, new[] { 0.5f, -1 })]
    [InlineData(3, 32, new byte[] { 0, 0, 0, 0x3F, 0, 0, 0x80, 0xBF }, new[] { 0.5f, -1 })]
    public void Wav_files_of_every_width_are_read(int code, int bits, byte[] samples, float[] expected) =>
        Assert.Equal(expected, Samples(AudioClip.FromFile(Write("a.wav", Wav(code, bits, 1, samples)))));

    [Fact]
    public void Aiff_files_are_read()
    {
        // AIFF stores its sample rate as an 80-bit float with the high byte first. These ten bytes
        // are the 44,100 that is checked below.
        byte[] rate = [0x40, 0x0E, 0xAC, 0x44, 0, 0, 0, 0, 0, 0];
        // The sizes must fit: 50 is 4 for the type, 8 + 18 for COMM and 8 + 12 for SSND. Those 12
        // are two empty fields of 4 bytes and one frame of two 16-bit samples, 0x4000 and 0x8000,
        // with the high byte first.
        var path = Write(
            "a.aif",
            [
                .. "FORM"u8,
                0,
                0,
                0,
                50,
                .. "AIFFCOMM"u8,
                0,
                0,
                0,
                18,
                0,
                2,
                0,
                0,
                0,
                1,
                0,
                16,
                .. rate,
                .. "SSND"u8,
                0,
                0,
                0,
                12,
                0,
                0,
                0,
                0,
                0,
                0,
                0,
                0,
                0x40,
                0,
                0x80,
                0,
            ]
        );

        var clip = AudioClip.FromFile(path);

        Assert.Equal((1, 2, 44100), (clip.Samples, clip.Channels, clip.Frequency));
        Assert.Equal([0.5f, -1], Samples(clip));
    }

    [Theory]
    [InlineData("tone.mp3", 2, 44100, 440, 1)]
    [InlineData("mono.mp3", 1, 22050, 440, 0.5)]
    public void Mp3_files_are_read(string name, int channels, int frequency, double hertz, double seconds)
    {
        var clip = AudioClip.FromFile(Path.Combine(AppContext.BaseDirectory, "Sound", "Fixtures", name));
        Assert.Equal((channels, frequency), (clip.Channels, clip.Frequency));
        // MP3 comes in whole frames and coders pad the sound, so the length is only near the given
        // one.
        Assert.Equal(seconds, clip.Length, 0.15);

        // The first half is silent and the second one a tone. Its frequency is the number of times that it rises through 0.
        var left = Samples(clip).Where((_, i) => i % channels == 0).ToArray();
        // Checks a third and not the half, to stay clear of where the tone sets in.
        Assert.All(left[..(left.Length / 3)], s => Assert.Equal(0, s, 0.01));
        var part = left[(left.Length * 3 / 5)..(left.Length * 4 / 5)];
        var rises = part.Zip(part.Skip(1)).Count(p => p.First < 0 && p.Second >= 0);
        // A fifth of a second at 440 Hz has about 88 rises. The tolerance is for waves that are
        // cut at both ends of the part.
        Assert.Equal(hertz * part.Length / frequency, rises, 1.5);
        Assert.Equal(12000 / 32768f, part.Max(), 0.03);
    }

    [Fact]
    public void The_length_of_an_mp3_file_is_counted_where_its_first_frame_does_not_tell_it()
    {
        // The shortest frames that there are, with some damage between them
        byte[] frame = [0xFF, 0xF3, 0x14, 0xC4, .. new byte[20]];
        // Each frame has 24 bytes and stands for 576 samples. The rest of a frame is zeros, so the
        // first one holds no count and the frames must be found one by one.
        byte[] frames = [.. Enumerable.Repeat(frame, 1000).SelectMany(static f => f)];
        var clip = AudioClip.FromFile(Write("counted.mp3", [.. frames, .. new byte[100], .. frames]));
        // The 100 bytes between the two runs add nothing, and the 1000 frames after them must
        // still be found.
        Assert.Equal((2000 * 576, 24000), (clip.Samples, clip.Frequency));
    }

    [Fact]
    public void Tags_and_damage_in_an_mp3_file_are_left_out()
    {
        var sound = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "Sound", "Fixtures", "tone.mp3"));
        var whole = Samples(AudioClip.FromFile(Write("whole.mp3", sound)));
        // Some bytes of a picture look like the header of a frame.
        var picture = new byte[100_000];
        new Random(1).NextBytes(picture);
        // An ID3 size has 7 bits in each byte: 6 * 16384 + 13 * 128 + 32 = 100,000, the length of
        // the picture.
        byte[] tag = [.. "ID3"u8, 3, 0, 0, 0, 6, 13, 32, .. picture];
        // The tags can be skipped by their size. The bare pictures before and after the sound have
        // none, so their false frame headers must be told from real ones.
        var clip = AudioClip.FromFile(Write("tagged.mp3", [.. tag, .. tag, .. picture, .. sound, .. picture]));
        Assert.Equal(whole, Samples(clip));
    }

    [Fact]
    public void A_truncated_file_plays_as_far_as_it_goes()
    {
        var clip = AudioClip.FromFile(Write("broken off.wav", Wav(1, 16, 2, new byte[4000], claimed: 4_000_000)));
        // 4000 bytes are 1000 frames of 16-bit stereo, though the header claims a million. The
        // count is right even before the clip is loaded.
        Assert.Equal(1000, clip.Samples);
        // Called for its warning, which is logged once the clip is read.
        Samples(clip);
        Assert.Equal(["The sound \"broken off.wav\" ends early: its file is cut short"], lines);
    }

    /// <summary>
    /// Each row has a name, the bytes and a part of the reason that must be logged. The ending of
    /// the name decides which format is expected, so WAV data called song.ogg is refused as no Ogg
    /// file. The size in tagged.mp3 claims 268,435,455 bytes where 5000 follow.
    /// </summary>
    public static TheoryData<string, byte[], string> Broken =>
        new()
        {
            { "empty.ogg", [], "the file is empty" },
            { "song.ogg", Wav(1, 16, 2, new byte[4000]), "it is no Ogg file" },
            { "song.wav", [.. "OggS"u8, .. new byte[200]], "it is no WAV file" },
            { "song.mp3", Encoding.ASCII.GetBytes(new string('x', 5000)), "" },
            { "tagged.mp3", [.. "ID3"u8, 2, 0, 0, 127, 127, 127, 127, .. new byte[5000]], "it ends in its header" },
            { "song.aif", [.. "FORM"u8, 0, 0, 0, 4, .. "AIFF"u8], "it has no samples" },
            { "coded.wav", Wav(2, 4, 1, new byte[100]), "(code 2)" },
            { "nothing.wav", Wav(1, 16, 0, new byte[100]), "0 channels" },
        };

    [Theory]
    [MemberData(nameof(Broken))]
    public void A_file_that_is_no_sound_costs_one_line(string name, byte[] bytes, string reason)
    {
        var clip = AudioClip.FromFile(Write(name, bytes));
        Read(clip);
        // A file that can't be read throws nothing here and leaves a clip without samples.
        Assert.Equal(0, clip.Samples);
        var line = Assert.Single(lines);
        Assert.StartsWith($"The sound \"{name}\" can't be played: ", line);
        Assert.Contains(reason, line);

        // Playing the clip is silent and causes no error.
        var source = new GameObject("source").AddComponent<AudioSource>();
        source.clip = clip;
        source.Play();
        Audio.Advance(0.1);
        Assert.False(source.isPlaying);
    }

    /// <summary>Each of these small files made the decoder take gigabytes or decode without end.</summary>
    [Fact]
    public void A_song_that_claims_too_much_ends_soon()
    {
        const int Length = 20000;
        using var file = new MemoryStream();
        VorbisWriter.Write(file, [new float[Length]], 44100);
        var song = file.ToArray();
        // Each call gets a copy, because OggPages changes the array it is given.
        Assert.Equal(Length, Decoded([.. song]));
        // The end of the data counts and not the claimed one. The last block may stay uncut, which
        // adds at most 8192 samples.
        Assert.InRange(Decoded(OggPages.MoveEnd([.. song], 1L << 39)), Length, Length + 8192);
        Assert.InRange(Decoded(OggPages.MoveEnd([.. song], 1)), 0, Length);
        // The false number of comments costs no sound, while the false table in the next case
        // makes the whole song unreadable.
        Assert.Equal(Length, Decoded(OggPages.ClaimComments([.. song], 200_000_000)));
        Assert.Equal(0, Decoded(OggPages.ClaimCodes([.. song])));
        Assert.NotEqual(0, Decoded(CraftedSong.WithWords(letters: 9, length: 4)));
        Assert.Equal(0, Decoded(CraftedSong.WithWords(letters: 31, length: 4)));

        int Decoded(byte[] bytes)
        {
            var clip = AudioClip.FromFile(Write("song.ogg", bytes));
            // The time limit turns a decoder without end into a failed test.
            Assert.True(clip.Load().Wait(TimeSpan.FromSeconds(20)), "The decoder hangs");
            return clip.Samples;
        }
    }

    [Fact]
    public void No_damage_reaches_the_game()
    {
        using var ogg = new MemoryStream();
        VorbisWriter.Write(
            ogg,
            [
                [.. Enumerable.Range(0, 20000).Select(i => MathF.Sin(i * 0.05f))],
            ],
            44100
        );
        var mp3 = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "Sound", "Fixtures", "tone.mp3"));
        // All cases draw from this one sequence, so a failure comes back only if the cases before
        // it run in the same order.
        var random = new Random(4);
        foreach (var (name, whole) in new[] { ("a.ogg", ogg.ToArray()), ("a.mp3", mp3), ("a.wav", Wav(1, 16, 2, new byte[2000])) })
            for (var i = 0; i < 60; i++)
            {
                var bytes = whole.ToArray();
                // The damage grows from 1 byte in the first ten rounds to 6 in the last ten. Even
                // rounds hit only the first 200 bytes, where the headers are.
                for (var hit = 0; hit < 1 + i / 10; hit++)
                    bytes[random.Next(i % 2 == 0 ? 200 : bytes.Length)] = (byte)random.Next(256);
                // Every third file is also cut at a random length, which can be 0.
                var clip = AudioClip.FromFile(Write(name, i % 3 == 0 ? bytes[..random.Next(bytes.Length)] : bytes));
                Assert.True(clip.Load().Wait(TimeSpan.FromSeconds(20)), $"{name}, damage {i}: the decoder hangs");
                Assert.True(clip.Samples < 40_000_000);
            }
    }
}
