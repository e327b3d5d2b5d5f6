using System.Text;

namespace Zomvara;

/// <summary>Many names in columns: the first name goes into the first column, the next one into the second, and so on.</summary>
public sealed class Preorders : ZVBase
{
    public string assetName = "visitors";
    public Text[] texts = [];
    public Color[] colors = [Theme.Paper, Theme.Yellow, Color.Rgb(0xF45AA5)];

    protected override void OnCreate()
    {
        base.OnCreate();
        var columns = texts.Select(static _ => new StringBuilder()).ToArray();
        var index = 0;
        foreach (var name in HorizontalCredits.NamesIn(assetName))
        {
            var color = colors[(index + 1) % colors.Length];
            columns[index % columns.Length].Append($"<color={RXUtils.ToHex(color)}>{name}</color>\n\n");
            index++;
        }
        for (var i = 0; i < texts.Length; i++)
            texts[i].text = columns[i].ToString();
    }
}
