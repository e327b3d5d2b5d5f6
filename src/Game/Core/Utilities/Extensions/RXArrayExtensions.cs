namespace Zomvara;

public static class RXArrayExtensions
{
    public static void Log<T>(this T[] array, string name = "") => Engine.Log.Info(RXListExtensions.Text(array, name));

    /// <summary>Takes the item out of the first so many; the place behind the last keeps its old value.</summary>
    public static void RemoveItem<T>(this T[] array, T item, ref int count)
        where T : class
    {
        for (var i = 0; i < count; i++)
        {
            if (!ReferenceEquals(array[i], item))
                continue;
            Array.Copy(array, i + 1, array, i, count - i - 1);
            count--;
            return;
        }
    }
}
