using System.Globalization;

namespace Tabulo;

/// <summary>A cell of a worksheet, by column and row from 1 up or by its name ("B7").</summary>
public sealed class Cell
{
    private int colNumber = 1;
    private int rowNumber = 1;
    private string name = "A1";

    public Cell() { }

    public Cell(string key) => this.key = key;

    public Cell(int row, int col)
    {
        rowNumber = row;
        colNumber = col;
        name = NameOf(row, col);
    }

    public int col
    {
        get => colNumber;
        set => name = NameOf(rowNumber, colNumber = value);
    }

    public int row
    {
        get => rowNumber;
        set => name = NameOf(rowNumber = value, colNumber);
    }

    /// <summary>Letters give the column, digits the row; what is missing stays as it was.</summary>
    public string key
    {
        get => name;
        set
        {
            name = value;
            var column = value.Where(char.IsAsciiLetter).Aggregate(0, (sum, c) => sum * 26 + char.ToUpperInvariant(c) - 'A' + 1);
            if (column > 0)
                colNumber = column;
            if (int.TryParse(string.Concat(value.Where(char.IsAsciiDigit)), CultureInfo.InvariantCulture, out var number))
                rowNumber = number;
        }
    }

    /// <summary>One character for the column, so the name of the 27th is no letter any more.</summary>
    private static string NameOf(int row, int col) => (char)(64 + col) + row.ToString(CultureInfo.InvariantCulture);
}
