/*
 * Checks that several handlers can listen to one message type through MatchConnector, on the
 * server as well as on a client. The theory registers handlers on the chosen side and lets the
 * opposite side send, so that each message crosses the connection before the handlers write to the
 * shared list.
 */
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Network;

namespace Game.Match.Tests.Network;

public sealed class MatchConnectorTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Several_listen_to_one_message_until_each_has_enough(bool onServer)
    {
        using var match = new MatchWorld();
        var side = onServer ? match.Server : match.Clients[0];
        var connector = side.Runtime.Get<MatchConnector>();
        var heard = new List<string>();
        side.Run(() =>
        {
            connector.RegisterHandler<GameMatchFinishedMsg>(First);
            connector.RegisterHandler<GameMatchFinishedMsg>(Second);
            // First is registered twice, so it runs twice. Each call to unregister it takes away
            // one registration, the latest first, which leaves first, second and then second.
            connector.RegisterHandler<GameMatchFinishedMsg>(First);
        });
        Send();
        Assert.Equal(["first", "second", "first"], heard);

        side.Run(() => Assert.True(connector.UnregisterHandler<GameMatchFinishedMsg>(First)));
        Send();
        Assert.Equal(["first", "second"], heard);

        side.Run(() =>
        {
            Assert.True(connector.UnregisterHandler<GameMatchFinishedMsg>(First));
            Assert.False(connector.UnregisterHandler<GameMatchFinishedMsg>(First));
        });
        Send();
        Assert.Equal(["second"], heard);

        side.Run(() => Assert.True(connector.UnregisterHandler(typeof(GameMatchFinishedMsg))));
        // The network layer below must have lost its handler too, so there is nothing left to
        // unregister and the result is false.
        Assert.False(onServer ? side.NetworkServer.UnregisterHandler<GameMatchFinishedMsg>() : side.NetworkClient.UnregisterHandler<GameMatchFinishedMsg>());

        void First(NetworkConnection connection, GameMatchFinishedMsg message) => heard.Add("first");
        void Second(NetworkConnection connection, GameMatchFinishedMsg message) => heard.Add("second");
        void Send()
        {
            // Emptied before each sending, so the list shows the outcome of one message alone.
            heard.Clear();
            if (onServer)
                match.Clients[0].Run(() => match.Clients[0].NetworkClient.Send(new GameMatchFinishedMsg()));
            else
                match.Server.Run(() => match.Server.NetworkServer.SendToAll(new GameMatchFinishedMsg()));

            match.Ticks(4);
        }
    }
}
