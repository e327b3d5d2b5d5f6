/*
 * Puts shifted copies of a graphic's vertices, in one colour, ahead of the originals in the same
 * list, so that the originals are drawn over them. ModifyMesh passes one offset to the static
 * AddCopies, which Outline calls with four. Changing the colour or the distance marks the
 * graphic's shape dirty.
 */
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Draws a shifted copy of the graphic beneath it, in one colour.</summary>
public class Shadow : MeshEffect
{
    private Color color = new(0, 0, 0, .5f);
    private Vector2 distance = new(1, -1);

    public Color effectColor
    {
        get => color;
        set
        {
            color = value;
            MarkDirty();
        }
    }

    public Vector2 effectDistance
    {
        get => distance;
        set
        {
            distance = value;
            MarkDirty();
        }
    }

    public override void ModifyMesh(List<UIVertex> vertices) => AddCopies(vertices, [distance], color);

    /// <summary>Adds a copy beneath the shape for each offset. With <paramref name="useAlpha"/>, the copies fade with the shape.</summary>
    public static void AddCopies(List<UIVertex> vertices, ReadOnlySpan<Vector2> offsets, Color color, bool useAlpha = true)
    {
        var count = vertices.Count;
        var packed = color.Packed;
        var (rgb, alpha) = (packed & 0x00FFFFFF, packed >> 24);
        System.Runtime.InteropServices.CollectionsMarshal.SetCount(vertices, count * (offsets.Length + 1));
        // Taken after SetCount, because growing the list can replace the array behind it.
        var all = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(vertices);
        // The originals move to the end before copies overwrite the front. Six vertices with four
        // offsets become 30, with the originals at 24 to 29.
        all[..count].CopyTo(all[(offsets.Length * count)..]);
        for (var copy = offsets.Length - 1; copy >= 0; copy--)
        {
            var by = new Vector3(offsets[copy], 0);
            var source = all[(offsets.Length * count)..];
            var target = all.Slice(copy * count, count);
            for (var i = 0; i < count; i++)
            {
                target[i] = source[i];
                target[i].position += by;
                var own = source[i].color >> 24;
                // Without useAlpha, invisible vertices stay invisible and others take the full
                // alpha. With it, alphas of 128 and 128 give 64.
                var visible = own == 0 ? 0 : alpha;
                target[i].color = rgb | (useAlpha ? alpha * own / 255 : visible) << 24;
            }
        }
    }
}
