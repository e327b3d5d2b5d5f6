namespace Zomvara;

/// <summary>A digit of seven lamps.</summary>
public sealed class SevSegLight : ZVBase
{
    /// <summary>The lamps of each character: bit 0 is the upper one, then upper left, upper right, middle, lower left, lower right, lower.</summary>
    private static readonly Dictionary<char, int> charTo7Seg = Read(
        """
        0:119 1:36 2:93 3:109 4:46 5:107 6:123 7:37 8:127 9:47 -:8 ^:1 =:72 |:18 ":18 _:64
        A:63 a:125 B:127 b:122 C:83 c:88 D:124 d:124 E:91 e:95 F:27 f:27 G:115 g:111 H:62 h:58 I:36 i:32 J:100 j:96 K:59 k:59
        L:82 l:36 N:55 n:56 O:119 o:120 P:31 p:31 Q:47 q:47 R:19 r:24 S:107 s:107 T:90 t:90 U:118 u:112 y:110 Z:93 z:93
        [:83 ]:101 ║:54 °:15
        """
    );

    /// <summary>The frames of the picture in the order of the bits.</summary>
    private static readonly string[] lampFrames = ["0", "5", "1", "6", "4", "2", "3"];

    public GameObject[] lights = [];

    /// <summary>Makes a dark digit of 7 by 11 units that hangs from its upper left corner.</summary>
    public static SevSegLight Make(Transform parent, int sortingOrder) =>
        GameObject.Assemble(() =>
        {
            var digit = new GameObject("Digit", parent).AddComponent<SevSegLight>();
            digit.lights = Array.ConvertAll(
                lampFrames,
                frame =>
                {
                    var lamp = new GameObject("Lamp" + frame, digit.transform);
                    lamp.AddComponent<SheetSprite>(s =>
                    {
                        s.sprite = Resources.LoadSprite("Places/SevenSegment", frame);
                        s.sortingLayer = SortingLayer.Background;
                        s.sortingOrder = sortingOrder;
                    });
                    lamp.SetActive(false);
                    return lamp;
                }
            );
            return digit;
        });

    public void SetLight(int segmentFlags)
    {
        for (var i = 0; i < lights.Length; i++)
            lights[i].SetActive((segmentFlags >> i & 1) != 0);
    }

    public void ClearLight() => SetLight(0);

    /// <summary>A character that seven lamps can't show leaves the digit dark.</summary>
    public void SetLightWithChar(char value) => SetLight(charTo7Seg.GetValueOrDefault(value));

    private static Dictionary<char, int> Read(string table) =>
        table
            .Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)
            .ToDictionary(static entry => entry[0], static entry => int.Parse(entry.AsSpan(2)));
}
