/*
 * Damages one encoded level in 10,000 random ways and passes each result through ZVLevelData.Read
 * and Encode. Run counts a FormatException as a refusal and other exceptions as failures, and
 * compares the memory allocated with a limit that grows with the text. Damage makes the broken
 * copies, and the benchmark of damaged packages uses it too.
 */
using System.Text;
using ZVLevelEditor;

namespace Zomvara.Bench;

/// <summary>Reads levels with random damage. Each must be read or refused with a message, and need little memory.</summary>
public static class LevelDamage
{
    private const int Tries = 10_000;
    private const double AllowedBytes = 20e6;
    private const double AllowedPerByte = 30;

    public static void Run()
    {
        Log.ToConsole = false;
        var whole = ZVEditorConstants.DefaultLevelEncoding.GetBytes(LevelDocuments.MakeLevel(400).Encode());
        // The fixed seed repeats the same damage in each run, so that a failure can be found
        // again.
        var random = new Random(67);
        int failures = 0;
        int refused = 0;
        double worst = 0;
        for (var i = 0; i < Tries; i++)
        {
            var bytes = Damage(whole, random);
            // Counts what this thread allocates, even if it is freed later. The damaged copy is
            // made before and so is not included.
            var before = System.GC.GetAllocatedBytesForCurrentThread();
            try
            {
                ZVLevelData.Read(Encoding.UTF8.GetString(bytes)).Encode();
            }
            catch (FormatException)
            {
                refused++; // the expected answer to a text that is no level
            }
            catch (Exception e)
            {
                if (failures++ == 0)
                    Console.WriteLine($"    {e}");
            }
            var used = System.GC.GetAllocatedBytesForCurrentThread() - before;
            // A ratio of 1 is the limit: a text of 1,000,000 bytes may cost 20e6 + 30 * 1,000,000
            // = 50 MB.
            worst = Math.Max(worst, used / (AllowedBytes + AllowedPerByte * bytes.Length));
        }
        Log.ToConsole = true;
        Figure.AtMost($"Damaged levels that end in an exception, of {Tries}", failures, 0, "");
        Figure.AtMost("Damaged levels: memory, of what is allowed", worst, 1, "x");
        Console.WriteLine($"    ({refused} refused, {Tries - refused - failures} read in part or whole)");
    }

    /// <summary>Flips, removes or doubles bytes at one to four positions.</summary>
    public static byte[] Damage(byte[] whole, Random random)
    {
        var bytes = new List<byte>(whole);
        for (var places = random.Next(1, 5); places > 0 && bytes.Count > 0; places--)
        {
            var at = random.Next(bytes.Count);
            // From 1 to 2,048 bytes, cut off at the end of the list. With A B C D, position 1 and
            // length 2, removal leaves A D and doubling gives A B C B C D.
            var length = Math.Min(1 << random.Next(12), bytes.Count - at);
            switch (random.Next(3))
            {
                case 0:
                    bytes[at] ^= (byte)(1 << random.Next(8));
                    break;
                case 1:
                    bytes.RemoveRange(at, length);
                    break;
                default:
                    bytes.InsertRange(at, bytes.GetRange(at, length));
                    break;
            }
        }
        return [.. bytes];
    }
}
