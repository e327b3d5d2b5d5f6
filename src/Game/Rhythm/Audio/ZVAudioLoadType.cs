/*
 * Tells how loading a sound file ended: 0 and 1 are successes, 2 to 7 errors.
 */
namespace Zomvara;

public enum ZVAudioLoadType
{
    SuccessExternalClipLoaded = 0,
    SuccessInternalClipLoaded = 1,
    ErrorFileNotFound = 2,
    ErrorLoadingMP3 = 3,
    ErrorLoadingOggVorbis = 4,
    ErrorLoadingWAV = 5,
    ErrorLoadingAIFF = 6,
    ErrorFormatNotSupported = 7,
}
