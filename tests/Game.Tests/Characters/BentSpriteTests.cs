/*
 * Checks the grid of points and triangles that SheetSprite lays over a sprite with four rows and
 * three columns of cells.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Game.Tests.Characters;

/// <summary>The mesh of sprites whose middle bows.</summary>
public sealed class BentSpriteTests
{
    [Fact]
    public void The_rows_of_the_mesh_share_the_inside_evenly()
    {
        // The sprite takes the right half of its sheet, so a place x within it lies at 0.5 + x / 2
        // on the sheet.
        Vector2[] corners = [new(0.5f, 0), new(1, 0), new(0.5f, 1), new(1, 1)];
        var uvs = SheetSprite.GetUVs(corners, rowsNumber: 4, insideWidthPercentage: 0.5f, insideHeightPercentage: 0.8f, out var within);
        // The edges take (1 - 0.8) / 2 = 0.1 each, and the two inner rows share 0.8, which puts
        // their border at 0.5.
        float[] heights = [0, 0.1f, 0.5f, 0.9f, 1];
        float[] columns = [0, 0.25f, 0.75f, 1];
        Assert.Equal(20, uvs.Length);
        for (var i = 0; i < uvs.Length; i++)
        {
            var expected = new Vector2(columns[i % 4], heights[i / 4]);
            Assert.Equal(0, Vector2.Distance(expected, within[i]), 1e-5f);
            Assert.Equal(0, Vector2.Distance(new Vector2(0.5f + expected.X / 2, expected.Y), uvs[i]), 1e-5f);
        }
        var triangles = SheetSprite.GetTriangles(new Vector3[uvs.Length]);
        // Twelve cells of two triangles each.
        Assert.Equal(24 * 3, triangles.Length);
        Assert.Equal([0, 4, 1, 4, 5, 1], triangles[..6]);
    }
}
