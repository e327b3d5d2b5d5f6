/*
 * Works through a scrThingShake component on the object itself, which the first shake adds if it
 * is missing and later ones use again, so an object needs no preparation.
 */
namespace Zomvara;

// Shakes any object.
public static partial class ZVUtils
{
    /// <summary>Shakes an object for <paramref name="jitterCount"/> sixtieths of a second.</summary>
    public static void Shake(Component? component, int jitterCount, int jitterAmount)
    {
        if (component.Exists())
            component.GetOrAddComponent<scrThingShake>().activateThingJitter(jitterCount, jitterAmount);
    }

    public static void ShakeWithDuration(Component? component, float duration, int jitterAmount)
    {
        if (component.Exists())
            component.GetOrAddComponent<scrThingShake>().activateThingJitter(duration, jitterAmount, jitterAmount);
    }

    /// <summary>
    /// Looks the component up without adding one, so an object that was never shaken stays
    /// unchanged.
    /// </summary>
    public static void StopShake(Component? component) => component?.GetComponent<scrThingShake>()?.StopShake();
}
