/*
 * Breaks a room's picture into flat pieces and lets them fly apart. Register must run before Make,
 * because Make copies the template that Build puts together: one mesh for each outline in a text
 * resource. Shatter then takes a still of the room, sets the pieces back to their places and
 * throws each with tweens of its own, so it can be called again on the same object. While the
 * pieces turn, OnFrameEnd shades them by their rotation. The still belongs to this object and is
 * released with it.
 */
using System.Globalization;
using System.Numerics;

namespace Zomvara;

/// <summary>A room's picture breaks into pieces that jump, turn and fall.</summary>
public sealed class ShatteredGlass : ZVBase
{
    private const string TemplateName = LevelBase.PublicPrefabPath + "ShatteredGlass/ShatteredGlass";
    private const int Order = 180;
    private const float Shortest = 0.75f;
    private const float SecondsToTheSide = 0.2f;
    private const float Fall = 325;
    private const float Jump = 40;
    private const float HalfWidth = scrVfxControl.CanvasWidth / 2f;
    private const float HalfHeight = scrVfxControl.CanvasHeight / 2f;

    private readonly List<MeshRenderer> shards = [];
    /// <summary>
    /// Where each piece belongs in the whole picture, at the same index as in shards. Tweens change
    /// the transforms, so Shatter needs these to start again.
    /// </summary>
    private readonly List<Vector3> shardPositions = [];
    private RenderTexture? picture;

    internal static void Register() => Templates.Register(TemplateName, Build);

    /// <summary>Stands on the room's lower left corner, hidden.</summary>
    public static ShatteredGlass Make(Transform parent)
    {
        var glass = Templates.Find(TemplateName)!.Make<ShatteredGlass>(parent);
        glass.gameObject.SetActive(false);
        return glass;
    }

    public void Shatter(ZVRoom room)
    {
        gameObject.SetActive(true);
        var seen = room.renderTexture ?? GraphicsDevice.Screen;
        // One texture is kept for all breaks and made at the first, so it is still null if the
        // glass never broke.
        picture ??= new RenderTexture(seen.width, seen.height) { name = "ShatteredGlass" };
        // The room may have had another number of pixels when it broke last.
        picture.Resize(seen.width, seen.height);
        GraphicsDevice.Blit(seen, picture, room.zvCamera.stillToDo);
        for (var i = 0; i < shards.Count; i++)
        {
            var shard = shards[i].transform;
            // Pieces may still be flying from the last break. Their tweens must end before the
            // reset, and the reset must come before Throw, which reads the start from
            // localPosition.
            Tweens.Kill(shard);
            shard.localPosition = shardPositions[i];
            shard.localEulerAngles = default;
            shards[i].texture = picture;
            Throw(shard);
        }
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // What turns upside down lies in its own shadow.
        foreach (var shard in shards)
        {
            // The Y of the turned up vector is 1 when upright and -1 when upside down. Upright or
            // edge-on gives a light of 1, fully upside down 0.5.
            var light = 1 - 0.5f * Math.Clamp(-Vector3.Transform(Vector3.UnitY, shard.transform.localRotation).Y, 0, 1);
            shard.color = new Color(light, light, light);
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        picture?.Release();
    }

    private static void Build(GameObject root)
    {
        var glass = root.AddComponent<ShatteredGlass>();
        // Each line is one piece: corners written as x,y with spaces between them. Empty lines and
        // those that begin with # are skipped.
        foreach (var line in Resources.LoadText(PlaceBuilder.Folder + "ShatteredGlass")!.Split('\n'))
            if (line != "" && line[0] != '#')
                glass.AddShard([.. line.Split(' ').Select(Corner)]);

        // The text counts y from the top and the scene from the bottom, hence the subtraction.
        static Vector2 Corner(string text)
        {
            var numbers = text.Split(',');
            return new Vector2(
                int.Parse(numbers[0], CultureInfo.InvariantCulture),
                scrVfxControl.CanvasHeight - int.Parse(numbers[1], CultureInfo.InvariantCulture)
            );
        }
    }

    private void AddShard(Vector2[] corners)
    {
        // Corners are stored relative to their average, so that a piece turns about its own
        // middle.
        var middle = corners.Aggregate(static (a, b) => a + b) / corners.Length;
        // The uv comes from the corners before they are shifted, so each piece shows its own part
        // of the picture. The triangles fan out from corner 0: five corners give 0 1 2, 0 2 3 and
        // 0 3 4, which needs outlines that are convex or at least fully visible from that corner.
        var mesh = new Mesh
        {
            vertices = [.. corners.Select(c => new Vector3(c - middle, 0))],
            uv = [.. corners.Select(static c => c / new Vector2(scrVfxControl.CanvasWidth, scrVfxControl.CanvasHeight))],
            triangles = [.. Enumerable.Range(1, corners.Length - 2).SelectMany(static i => (int[])[0, i, i + 1])],
        };
        var shard = new GameObject("Shard", transform)
        {
            transform = { localPosition = new Vector3(middle, 0) },
        }.AddComponent<MeshRenderer>();
        shard.mesh = mesh;
        shard.sortingLayer = SortingLayer.Foreground;
        shard.sortingOrder = Order;
        shards.Add(shard);
        shardPositions.Add(shard.transform.localPosition);
    }

    /// <summary>The middle goes first; pieces at the sides fly lower and longer.</summary>
    private static void Throw(Transform shard)
    {
        var dice = Random.Shared;
        var from = shard.localPosition;
        // 0 in the middle column, 1 at the left or right edge. A middle piece thus takes 0.75
        // seconds, one at the edge up to 1.75.
        var aside = MathF.Abs(from.X - HalfWidth) / HalfWidth;
        var seconds = aside * dice.NextSingle() + Shortest;
        var options = new TweenOptions
        {
            ease = Ease.Linear,
            delay = Vector2.Distance(new Vector2(from.X, from.Y), new Vector2(HalfWidth, HalfHeight)) / HalfWidth * SecondsToTheSide,
        };
        // The end lies 226 to 325 below the start, as Next(100) gives 0 to 99.
        shard.TweenJump(
            from + new Vector3(0.25f * aside, dice.Next(100) - Fall, 0),
            Jump * (1 - aside) + from.Y + dice.Next(5, 20),
            1,
            seconds,
            options
        );
        // Up to two full turns about each axis, either way, in step with the flight.
        shard.TweenRotateFully(new Vector3(dice.Next(-720, 720), dice.Next(-720, 720), dice.Next(-720, 720)), seconds, options);
    }
}
