using System.Numerics;
using Engine.Network;
using Game.Match.Core;

namespace Game.Tests.Match.Movement;

public sealed class NetworkedMovementTests
{
    [Theory, InlineData(false), InlineData(true)]
    public void Quick(bool fine)
    {
        var watch = System.Diagnostics.Stopwatch.StartNew();
        using var match = new PlayedMatch(12, new NetworkConditions { Delay = 0.08, Jitter = 0.02, Loss = 0.03 });
        match.Fine = fine; match.Play(1000);
        Assert.Fail($"{watch.ElapsedMilliseconds} ms; corr {match.Corrections} mis {match.Mispredicted}/{match.Compared}; seen {match.Seen}, stalls {match.Stalls}, off {match.FarthestOff}, step {match.LongestStep}\noff {string.Join(' ', match.Off)}\nsteps {string.Join(' ', match.Steps)}\n{string.Join('\n', match.Notes.Take(5))}\n{string.Join('\n', match.Errors.Take(5).Select(e => e.Text))}");
    }
}
