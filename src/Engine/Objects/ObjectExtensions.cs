using System.Diagnostics.CodeAnalysis;

namespace Zomvara.Engine;

public static class ObjectExtensions
{
    /// <summary>False for nothing and for what was destroyed: the test to make before using an object kept from an earlier frame.</summary>
    public static bool Exists([NotNullWhen(true)] this Component? component) => component is { Destroyed: false };

    public static bool Exists([NotNullWhen(true)] this GameObject? gameObject) => gameObject is { Destroyed: false };
}
