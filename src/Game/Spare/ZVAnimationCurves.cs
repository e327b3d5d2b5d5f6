/*
 * Searches the array in order, so the first of two equal names wins; an unknown name is logged and
 * gives null.
 */
namespace Zomvara;

/// <summary>Curves by name.</summary>
public sealed class ZVAnimationCurves
{
    public (string name, AnimationCurve curve)[] curves = [];

    public AnimationCurve? Get(string key)
    {
        foreach (var (name, curve) in curves)
            if (name == key)
                return curve;
        Log.Info($"Curve {key} not found!");
        return null;
    }
}
