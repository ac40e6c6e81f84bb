/*
 * Tests that a client with too much delay leaves a running match by itself, and stays connected in
 * the lobby. The test sets the threshold through preferences, gives the client a referee with a
 * fixed state, and then runs frames over a connection with a delay of 0.7.
 */
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Network;

namespace Game.Match.Tests.Simulation;

public sealed class HealthCheckTests
{
    [Theory]
    [InlineData(MatchState.Running, 1)]
    [InlineData(MatchState.Lobby, 0)]
    public void A_client_leaves_once_when_a_running_match_is_out_of_reach(MatchState state, int expected)
    {
        using var world = new MatchWorld(conditions: new NetworkConditions { Delay = 0.7 });
        var client = world.Clients[0];
        var observer = new Observer();
        client.Run(() =>
        {
            var preferences = Runtime.Current.Get<PreferenceStore>();
            // The preferences are written before the core is told to update its threshold from
            // them.
            preferences.SetInt("connectivity_refactor_networking_max_disconnect_enabled", 1);
            preferences.SetInt("connectivity_refactor_networking_max_disconnect_threshold", 5);
            client.Core.UpdateNetworkingMaxDisconnectThreshold();
            client.Core.Client!.AddObserver(observer);
            client.Core.RefereeHolder.MatchReferee = new SceneObject("Referee").AddComponent<Whistle>();
        });
        ((Whistle)client.Core.RefereeHolder.MatchReferee!).At = state;

        // The client must not give up too early: nothing has happened after 63 frames, and the
        // decision falls within the next 5.
        for (var i = 0; i < 63; i++)
            world.Frame();

        Assert.Empty(observer.Reasons);
        for (var i = 0; i < 5; i++)
            world.Frame();

        // Compares the whole list, so a second report of the same disconnect would fail as well.
        Assert.Equal(Enumerable.Repeat(DisconnectReason.HighLatency, expected), observer.Reasons);
        Assert.Equal(expected == 0, client.NetworkClient.IsConnected);
    }

    private sealed class Observer : IGameNetworkClientObserver
    {
        public List<DisconnectReason> Reasons { get; } = [];

        public void OnNetworkClientDisconnect(DisconnectReason reason) => Reasons.Add(reason);
    }
}
