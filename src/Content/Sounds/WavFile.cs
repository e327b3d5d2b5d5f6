/*
 * Packs a sound into the bytes of a WAV file: a header of 44 bytes, then 16-bit samples, left
 * before right. A sound whose sides are one array is stored with a single channel, at half the
 * size.
 */
using System.Buffers.Binary;

namespace Zomvara.Content;

/// <summary>The form in which the game loads short sounds.</summary>
public static class WavFile
{
    private const int HeaderSize = 44;

    /// <summary>16-bit samples with dither, which hides the steps of rounding.</summary>
    public static byte[] Write(StereoSound sound)
    {
        var channels = sound.IsMono ? 1 : 2;
        var size = sound.Length * channels * 2;
        var bytes = new byte[HeaderSize + size];
        "RIFF"u8.CopyTo(bytes);
        // RIFF doesn't count its first 8 bytes: one second in mono has 96000 bytes of samples and
        // gets 96036 here.
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(4), HeaderSize - 8 + size);
        "WAVEfmt "u8.CopyTo(bytes.AsSpan(8));
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(16), 16);
        // Format 1 is plain PCM.
        BinaryPrimitives.WriteInt16LittleEndian(bytes.AsSpan(20), 1);
        BinaryPrimitives.WriteInt16LittleEndian(bytes.AsSpan(22), (short)channels);
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(24), StereoSound.Rate);
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(28), StereoSound.Rate * channels * 2);
        BinaryPrimitives.WriteInt16LittleEndian(bytes.AsSpan(32), (short)(channels * 2));
        BinaryPrimitives.WriteInt16LittleEndian(bytes.AsSpan(34), 16);
        "data"u8.CopyTo(bytes.AsSpan(36));
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(40), size);

        // Made anew in each call, so files written in parallel don't draw from the same instance.
        var noise = new Noise("wav");
        var at = HeaderSize;
        for (var i = 0; i < sound.Length; i++)
        {
            for (var c = 0; c < channels; c++, at += 2)
            {
                var value = (c == 0 ? sound.Left : sound.Right)[i];
                // Silence stays silence.
                var dither = value == 0 ? 0 : (noise.NextEven() - noise.NextEven()) * .5f;
                // Samples beyond full scale are held at the limit: 1.2 gives about 39320 and is
                // stored as 32767, where the cast alone could wrap to a negative number.
                var rounded = Math.Clamp(MathF.Round(value * 32767 + dither), short.MinValue, short.MaxValue);
                BinaryPrimitives.WriteInt16LittleEndian(bytes.AsSpan(at), (short)rounded);
            }
        }
        return bytes;
    }
}
