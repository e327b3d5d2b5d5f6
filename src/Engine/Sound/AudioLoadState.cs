/*
 * Tells how far loading has come; an unset field reads Unloaded, value 0.
 */
namespace Zomvara.Engine;

public enum AudioLoadState
{
    Unloaded,
    Loading,
    Loaded,
    Failed,
}
