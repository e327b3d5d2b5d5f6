using Xunit;

namespace Zomvara.Engine.Tests;

public class VorbisWriterTests
{
    /// <summary>
    /// Writing and reading a song must not shift it or change its length, because beats are counted from its first sample.
    /// </summary>
    [Theory]
    [InlineData(48000, false)]
    [InlineData(50001, true)]
    public void SamplesStayWhereTheyAre(int length, bool isLoop)
    {
        const int click = 12345;
        var side = new float[length];
        for (var i = 0; i < 400; i++)
            side[click + i] = MathF.Sin(i * .3f) * (1 - i / 400f);
        using var file = new MemoryStream();
        VorbisWriter.Write(file, [side, side], 48000, isLoop: isLoop);

        using var read = new VorbisFile(new MemoryStream(file.ToArray()));
        Assert.Equal(length, read.Frames);
        var samples = new float[2 * length + 100];
        int at = 0;
        int count;
        while ((count = read.Read(samples.AsSpan(at))) > 0)
            at += count;
        Assert.Equal(2 * length, at);
        var best = Enumerable
            .Range(-40, 80)
            .MaxBy(lag => Enumerable.Range(0, 400).Sum(i => side[click + i] * samples[2 * (click + i + lag)]));
        Assert.Equal(0, best);
    }
}
