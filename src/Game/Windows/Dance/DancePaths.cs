using System.Numerics;

namespace Zomvara;

/// <summary>Where a dancing window is at a time, for the dances that depend on nothing else. Angles are in radians.</summary>
public static class DancePaths
{
    /// <summary>Back and forth on a line that is as long as the share of the stage's width in this direction.</summary>
    public static Vector2 Sway(in WindowDancePresetInfo dance, Vector2 from, float angle, float amplitude, Vector2 stage, float time)
    {
        var swings = time * dance.frequency;
        var swing = MathF.Floor(swings);
        var k = Math.Clamp(swings - swing, 0, 1);
        var goesOut = swing % 2 == 0;
        float way;
        if (dance.easeType == EasingType.Mirror)
            way = Eases.Evaluate(dance.subEase, goesOut ? k : 1 - k);
        else
            way = goesOut ? Eases.Evaluate(dance.subEase, k) : 1 - Eases.Evaluate(dance.subEase, k);
        return from + Direction(angle) * (amplitude * Diagonal(angle, stage) * way);
    }

    /// <summary>On and on in one direction, perhaps in waves. Who leaves the stage comes back at the other side.</summary>
    public static Vector2 Wrap(
        in WindowDancePresetInfo dance,
        Vector2 from,
        float angle,
        float amplitude,
        Vector2 stage,
        Vector2 size,
        float time,
        bool wrapsX,
        bool wrapsY
    )
    {
        const float QuarterTurn = MathF.PI / 2;
        // A window has left when its last edge has.
        var area = stage + size;
        var way = Direction(angle) * (Diagonal(angle, area) * time * dance.speed);
        var wave = amplitude * 0.5f * MathF.Sin(2 * MathF.PI * dance.frequency * time);
        var at = from + size / 2 + way + Direction(angle + QuarterTurn) * (Diagonal(angle + QuarterTurn, area) * wave);
        if (wrapsX)
            at.X = Within(at.X, area.X);
        if (wrapsY)
            at.Y = Within(at.Y, area.Y);
        return at - size / 2;

        static float Within(float at, float length) => Math.Clamp(at - length * MathF.Floor(at / length), 0, length);
    }

    /// <summary>Clockwise around a place.</summary>
    public static Vector2 Ellipse(
        in WindowDancePresetInfo dance,
        Vector2 middle,
        float angle,
        Vector2 amplitude,
        Vector2 stage,
        float time
    ) => middle + amplitude * stage * Direction(angle - 2 * MathF.PI * dance.speed * time);

    /// <summary>The length of the line through the middle of a box in this direction.</summary>
    public static float Diagonal(float angle, Vector2 box)
    {
        var up = angle - MathF.PI * MathF.Floor(angle / MathF.PI);
        var fromVertical = MathF.Abs(MathF.PI / 2 - up);
        return fromVertical < MathF.PI / 2 - MathF.Atan2(box.Y, box.X)
            ? MathF.Abs(box.Y / MathF.Sin(angle))
            : MathF.Abs(box.X / MathF.Cos(angle));
    }

    private static Vector2 Direction(float angle) => new(MathF.Cos(angle), MathF.Sin(angle));
}
