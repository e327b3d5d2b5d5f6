namespace Zomvara.Engine.Tests;

/// <summary>Writes what a test drew into a file, when somebody wants to look at it: set SHOTS to a folder.</summary>
internal static class Shot
{
    public static void Save(string name, Texture? picture = null)
    {
        if (Environment.GetEnvironmentVariable("SHOTS") is { Length: > 0 } folder)
            GraphicsDevice.SavePng(picture ?? GraphicsDevice.Screen, Path.Combine(folder, name + ".png"));
    }
}
