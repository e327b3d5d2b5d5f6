using System.Diagnostics.CodeAnalysis;

namespace Zomvara.Engine;

public static class ObjectExtensions
{
    /// <summary>False for null and for destroyed components. Check this before you use one that was kept from an earlier frame.</summary>
    public static bool Exists([NotNullWhen(true)] this Component? component) => component is { Destroyed: false };

    public static bool Exists([NotNullWhen(true)] this GameObject? gameObject) => gameObject is { Destroyed: false };
}
