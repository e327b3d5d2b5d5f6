/*
 * Gives the voices numbers by their order, from 0 for Custom to 25 for SpearCount, so a name put
 * in the middle shifts the numbers of those after it.
 */
namespace Zomvara;

/// <summary>The voices that can count the beats of a row.</summary>
public enum CountingVoiceSource
{
    Custom,
    QoruCount,
    QoruCountCalm,
    QoruCountTired,
    QoruCountVeryTired,
    QoruCountEnglish,
    QoruCountJapanese,
    ZirCount,
    ZirCountFast,
    ZirCountCalm,
    ZirCountSlow,
    ZirCountSlower,
    ZirCountEnglish,
    ZirCountEnglishFast,
    ZirCountEnglishCalm,
    ZirCountEnglishSlow,
    BirdCount,
    OwlCount,
    WhistleCount,
    QoruCountFast,
    QoruCountLegacy,
    ParrotCount,
    OrioleCount,
    WrenCount,
    CanaryCount,
    SpearCount,
}
