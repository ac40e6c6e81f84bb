using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Game.Testing;

/// <summary>Waits for something that a fault could prevent. The test then fails with the missing condition, where a loop would never end.</summary>
internal static class Patience
{
    private static readonly TimeSpan Longest = TimeSpan.FromMinutes(2);

    /// <summary>Repeats a step until something is so, for two minutes of real time at most.</summary>
    public static void Until(Func<bool> isSo, Action step, [CallerArgumentExpression(nameof(isSo))] string condition = "")
    {
        var waited = Stopwatch.StartNew();
        while (!isSo())
        {
            Assert.True(waited.Elapsed < Longest, $"Waited in vain for this: {condition}");
            step();
        }
    }

    /// <summary>Asks again and again until the answer is yes, for two minutes at most.</summary>
    public static async Task Until(Func<Task<bool>> isSo, [CallerArgumentExpression(nameof(isSo))] string condition = "")
    {
        var waited = Stopwatch.StartNew();
        while (!await isSo())
        {
            Assert.True(waited.Elapsed < Longest, $"Waited in vain for this: {condition}");
            await Task.Delay(5);
        }
    }
}
