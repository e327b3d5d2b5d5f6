/*
 * Takes snapshots of the desktop's displays from SDL. All makes a record for each display and
 * keeps SDL's number in it, by which Modes later asks for the resolutions. Records don't follow
 * later changes of the desktop, so call All again for current values.
 */
using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>A display of the desktop, in desktop units from its top left.</summary>
public sealed record Monitor(
    string name,
    int x,
    int y,
    int width,
    int height,
    int workX,
    int workY,
    int workWidth,
    int workHeight,
    float scale
)
{
    /// <summary>
    /// Stays 0, which is no display to SDL, unless All made the record.
    /// </summary>
    internal uint Id { get; private init; }

    /// <summary>Frames a second, or 0 if the system doesn't tell.</summary>
    public float refreshRate { get; private init; }

    /// <summary>The resolutions for full screen on this monitor, the largest first.</summary>
    public unsafe List<(int width, int height, float refreshRate)> Modes()
    {
        var all = new List<(int, int, float)>();
        using var modes = SDL_GetFullscreenDisplayModes((SDL_DisplayID)Id);
        // The list is null if SDL fails, and the result is then empty.
        for (var i = 0; modes is not null && i < modes.Count; i++)
            all.Add((modes[i].w, modes[i].h, modes[i].refresh_rate));
        return all;
    }

    public static unsafe List<Monitor> All()
    {
        var all = new List<Monitor>();
        // Before SDL's video has started, callers get an empty list.
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) == 0)
            return all;
        using var displays = SDL_GetDisplays();
        for (var i = 0; displays is not null && i < displays.Count; i++)
        {
            SDL_Rect bounds;
            // Leaves out bars of the desktop: 1080 high with a bar of 40 gives a workHeight of
            // 1040.
            SDL_Rect usable;
            SDL_GetDisplayBounds(displays[i], &bounds);
            SDL_GetDisplayUsableBounds(displays[i], &usable);
            var (name, scale) = (SDL_GetDisplayName(displays[i]) ?? "", SDL_GetDisplayContentScale(displays[i]));
            var mode = SDL_GetDesktopDisplayMode(displays[i]);
            all.Add(
                new Monitor(name, bounds.x, bounds.y, bounds.w, bounds.h, usable.x, usable.y, usable.w, usable.h, scale)
                {
                    Id = (uint)displays[i],
                    refreshRate = mode == null ? 0 : mode->refresh_rate,
                }
            );
        }
        return all;
    }
}
