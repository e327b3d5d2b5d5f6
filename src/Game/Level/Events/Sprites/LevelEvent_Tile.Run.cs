using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_Tile
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            if (FindDecoration("Tile R") is not { } decoration)
                return;
            if (tiling is null && position is null && speed is null)
                return;
            decoration.RepeatPicture();
            var seconds = Seconds(duration);
            var options = new TweenOptions { ease = ease, target = decoration };
            if (position is { xUsed: true } left)
                Tween.Replace(
                    ref decoration.offsetTweenX,
                    Tween.To(() => decoration.tileOffset.X, v => decoration.tileOffset.X = v, left.x, seconds, options)
                );
            if (position is { yUsed: true } up)
                Tween.Replace(
                    ref decoration.offsetTweenY,
                    Tween.To(() => decoration.tileOffset.Y, v => decoration.tileOffset.Y = v, up.y, seconds, options)
                );
            if (tiling is { xUsed: true } across)
                Tween.Replace(
                    ref decoration.tilingTweenX,
                    Tween.To(() => decoration.tileAmount.X, v => decoration.tileAmount.X = v, across.x, seconds, options)
                );
            if (tiling is { yUsed: true } down)
                Tween.Replace(
                    ref decoration.tilingTweenY,
                    Tween.To(() => decoration.tileAmount.Y, v => decoration.tileAmount.Y = v, down.y, seconds, options)
                );
            if (speed is { xUsed: true } right)
                decoration.SetTileSpeedX(right.x, tilingType, seconds, ease, interval, beat - 1);
            if (speed is { yUsed: true } rise)
                decoration.SetTileSpeedY(rise.y, tilingType, seconds, ease, interval, beat - 1);
        });
}
