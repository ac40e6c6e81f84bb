using Game.Account.Routes;

namespace Backend.Tests;

/// <summary>Waits for what comes true sooner or later, and fails when it does not.</summary>
internal static class Patience
{
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(60);

    public static Task Until(Func<bool> isSo) => Until(() => Task.FromResult(isSo()));

    public static async Task Until(Func<Task<bool>> isSo)
    {
        for (var end = DateTime.UtcNow + LongestWait; ; await Task.Delay(10))
        {
            try
            {
                if (await isSo())
                    return;
            }
            catch (Exception exception) when (exception is RequestException or OperationCanceledException && DateTime.UtcNow < end)
            {
                // Not yet.
            }

            Assert.True(DateTime.UtcNow < end);
        }
    }
}
