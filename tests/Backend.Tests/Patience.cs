using System.Runtime.CompilerServices;
using Game.Account.Routes;

namespace Backend.Tests;

/// <summary>Waits for a condition, and fails the test if it does not come true in time.</summary>
internal static class Patience
{
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(60);

    public static Task Until(Func<bool> isSo, [CallerArgumentExpression(nameof(isSo))] string condition = "") => Until(() => Task.FromResult(isSo()), condition);

    public static async Task Until(Func<Task<bool>> isSo, [CallerArgumentExpression(nameof(isSo))] string condition = "")
    {
        for (var end = DateTime.UtcNow + LongestWait; ; await Task.Delay(10))
        {
            var failure = "";
            try
            {
                if (await isSo())
                    return;
            }
            catch (Exception exception) when (exception is RequestException or OperationCanceledException && DateTime.UtcNow < end)
            {
                // The server may not be ready yet.
                failure = $"\n{exception}";
            }

            Assert.True(DateTime.UtcNow < end, $"Still not so after {LongestWait.TotalSeconds} seconds: {condition}{failure}");
        }
    }
}
