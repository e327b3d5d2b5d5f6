using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>A display of the desktop, in desktop units from its top left.</summary>
public sealed record Monitor(string name, int x, int y, int width, int height, int workX, int workY, int workWidth, int workHeight, float scale)
{
    internal uint Id { get; private init; }

    public static unsafe List<Monitor> All()
    {
        var all = new List<Monitor>();
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) == 0) return all;
        using var displays = SDL_GetDisplays();
        for (var i = 0; displays is not null && i < displays.Count; i++)
        {
            SDL_Rect bounds, usable;
            SDL_GetDisplayBounds(displays[i], &bounds);
            SDL_GetDisplayUsableBounds(displays[i], &usable);
            var (name, scale) = (SDL_GetDisplayName(displays[i]) ?? "", SDL_GetDisplayContentScale(displays[i]));
            all.Add(new Monitor(name, bounds.x, bounds.y, bounds.w, bounds.h, usable.x, usable.y, usable.w, usable.h, scale) { Id = (uint)displays[i] });
        }
        return all;
    }
}
