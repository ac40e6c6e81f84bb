using Engine.Network;
using Game.Match.Flow;

namespace Game.Match.Tests.Flow;

/// <summary>Players must stay in a match in spite of a bad connection.</summary>
public sealed class BadLineTests
{
    private const double Delay = 0.06;

    [Fact]
    public void Three_seconds_without_a_line_throw_nobody_out_however_fast_his_screen_is()
    {
        using var match = OpenMatch.Dedicated(delay: Delay);
        var screens = new[] { 30, 60, 144, 240 }.ToDictionary(frames => match.Announce($"{frames}"), static frames => frames);
        foreach (var player in screens.Keys)
            player.Connect();

        match.Wait(3);
        Assert.Equal(MatchState.Running, match.Referee.State);
        Play(seconds: 1);
        match.Conditions = new NetworkConditions { Delay = Delay, Loss = 1 };
        Play(seconds: 3);
        match.Conditions = new NetworkConditions { Delay = Delay };
        Play(seconds: 7);
        Assert.All(screens.Keys, static player => Assert.True(player.Side.Run(() => player.Client.IsConnected)));

        void Play(double seconds) => match.Wait(seconds, side => screens.FirstOrDefault(screen => screen.Key.Side == side, new(null!, 60)).Value);
    }
}
