using Game.Platform.Collections;

namespace Game.Platform.Web;

public static class NetworkUtils
{
    /// <summary>How long to wait before a reconnection: half of a window that doubles with each attempt, and a random part of the rest.</summary>
    public static int CalculateRetryBackoff(int retry, int cap)
    {
        var half = (int)Math.Min(Math.Pow(2, retry + 1.0), cap) / 2;
        return half > 0 ? half + Runtime.Current.Random.Next(half) : cap;
    }
}
