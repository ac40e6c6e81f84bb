using Game.Platform.Collections;

namespace Game.Platform.Web;

public static class NetworkUtils
{
    /// <summary>Returns the seconds to wait before a reconnect: between half and the whole of a window that doubles with each attempt.</summary>
    /// <param name="cap">Largest window in seconds.</param>
    public static int CalculateRetryBackoff(int retry, int cap)
    {
        var half = (int)Math.Min(Math.Pow(2, retry + 1.0), cap) / 2;
        return half > 0 ? half + Runtime.Current.Random.Next(half) : cap;
    }
}
