using System.Numerics;

namespace Zomvara;

/// <summary>A digit of seven segments. It can also show most letters.</summary>
public sealed class SevSegLight : ZVBase
{
    /// <summary>The segments of each character. Bits from 0: top, upper left, upper right, middle, lower left, lower right, bottom.</summary>
    public static readonly IReadOnlyDictionary<char, int> charTo7Seg = new Dictionary<char, int>
    {
        ['0'] = 119,
        ['1'] = 36,
        ['2'] = 93,
        ['3'] = 109,
        ['4'] = 46,
        ['5'] = 107,
        ['6'] = 123,
        ['7'] = 37,
        ['8'] = 127,
        ['9'] = 47,
        ['-'] = 8,
        ['^'] = 1,
        ['='] = 72,
        ['|'] = 18,
        ['"'] = 18,
        ['_'] = 64,
        ['A'] = 63,
        ['a'] = 125,
        ['B'] = 127,
        ['b'] = 122,
        ['C'] = 83,
        ['c'] = 88,
        ['D'] = 124,
        ['d'] = 124,
        ['E'] = 91,
        ['e'] = 95,
        ['F'] = 27,
        ['f'] = 27,
        ['G'] = 115,
        ['g'] = 111,
        ['H'] = 62,
        ['h'] = 58,
        ['I'] = 36,
        ['i'] = 32,
        ['J'] = 100,
        ['j'] = 96,
        ['K'] = 59,
        ['k'] = 59,
        ['L'] = 82,
        ['l'] = 36,
        ['N'] = 55,
        ['n'] = 56,
        ['O'] = 119,
        ['o'] = 120,
        ['P'] = 31,
        ['p'] = 31,
        ['Q'] = 47,
        ['q'] = 47,
        ['R'] = 19,
        ['r'] = 24,
        ['S'] = 107,
        ['s'] = 107,
        ['T'] = 90,
        ['t'] = 90,
        ['U'] = 118,
        ['u'] = 112,
        ['y'] = 110,
        ['Z'] = 93,
        ['z'] = 93,
        ['['] = 83,
        [']'] = 101,
        ['\u2551'] = 54,
        ['\u00b0'] = 15,
    };

    /// <summary>The drawn segment for each bit.</summary>
    private static readonly int[] drawnSegments = [0, 5, 1, 6, 4, 2, 3];

    public GameObject[] lights = [];

    /// <summary>Adds a dark digit whose upper left corner lies here.</summary>
    public static SevSegLight Make(Transform parent, Vector2 corner, int order)
    {
        var digit = new GameObject("Digit", parent) { transform = { localPosition = new Vector3(corner, 0) } };
        var segments = Resources.LoadSheet(PlaceBuilder.Folder + "SevenSegment").frames;
        return digit.AddComponent<SevSegLight>(d =>
            d.lights = Array.ConvertAll(drawnSegments, i => Lamp(segments[i], digit.transform, order))
        );
    }

    /// <summary>Adds a light that is off.</summary>
    public static GameObject Lamp(Sprite sprite, Transform parent, int order)
    {
        var lamp = new GameObject(sprite.name, parent);
        var drawn = lamp.AddComponent<SheetSprite>();
        (drawn.sprite, drawn.sortingLayer, drawn.sortingOrder) = (sprite, SortingLayer.Background, order);
        lamp.SetActive(false);
        return lamp;
    }

    public void SetLight(int segmentFlags)
    {
        for (var i = 0; i < lights.Length; i++)
            lights[i].SetActive((segmentFlags >> i & 1) != 0);
    }

    public void ClearLight() => SetLight(0);

    /// <summary>Stays dark for a character that has no segments.</summary>
    public void SetLightWithChar(char value) => SetLight(charTo7Seg.GetValueOrDefault(value));
}
