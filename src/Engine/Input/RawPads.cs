using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>
/// The numbered axes and buttons of all pads together, as the hardware reports them. Only tools need this: <see cref="Pad"/> knows where a
/// button lies, but unknown models never become one.
/// </summary>
public static unsafe class RawPads
{
    /// <summary>From -1 to 1. Of several pads, the one that is pushed farthest counts.</summary>
    public static float GetAxis(int axis)
    {
        var farthest = 0f;
        foreach (var pad in Connected())
        {
            var value = SDL_GetJoystickAxis((SDL_Joystick*)pad, axis) / 32768f;
            if (MathF.Abs(value) > MathF.Abs(farthest))
                farthest = value;
        }
        return farthest;
    }

    public static bool GetButton(int button) => Connected().Exists(pad => SDL_GetJoystickButton((SDL_Joystick*)pad, button));

    private static List<nint> Connected()
    {
        var pads = new List<nint>();
        int count;
        // Without a window, there are no pads.
        var ids = App.window is null ? null : SDL_GetJoysticks(&count);
        if (ids is null)
            return pads;
        for (var id = ids; (uint)*id != 0; id++)
        {
            var pad = SDL_GetJoystickFromID(*id);
            if (pad is null)
                pad = SDL_OpenJoystick(*id);
            if (pad is not null)
                pads.Add((nint)pad);
        }
        SDL_free(ids);
        return pads;
    }
}
