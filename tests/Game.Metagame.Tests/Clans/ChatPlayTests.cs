/*
 * Takes one player through a chat session with the broker that the server runs on localhost: a
 * wrong password, a topic of a foreign clan, a message that comes back, and a reconnect. Succeed
 * and Fail turn each request's task into an assertion. Messages that arrive collect in one list,
 * and the test polls its count because they come separately from the answers to the requests.
 */
using System.Text;
using Backend.Clans;
using Game.Account.Clans;
using Game.Account.Connection;
using Game.Metagame.Connection;
using Protos;

namespace Game.Metagame.Tests.Clans;

public sealed class ChatPlayTests : BothSidesTest
{
    private static readonly string Topic = ChatAddress.OfClan("otters");

    [Fact]
    public void Clan_mates_talk_at_the_servers_own_broker()
    {
        Login();
        // Membership stands both in the player's account and in the clan's record, so the test
        // writes the two of them.
        Change(static account => ClanRules.Join(account, new DataClan { Id = "otters" }));
        var member = new MemberRecord { PlayerId = Account.Player.Data.Id };
        Wait(Server.Do(transaction =>
        {
            new ClanBook(transaction).Add(new ClanRecord { Id = "otters", Members = { member } });
            return true;
        }));
        var user = ChatAddress.OfPlayer(Account.Player.Data.Id);
        using var stranger = new MqttClient(user, user, "guessed");
        Assert.Equal(MqttConnectionResponse.BadUsernameOrPassword, Fail(stranger.Connect("localhost", ConnectionSockets.ChatPort)).Response);

        var heard = new List<ChatMessage>();
        using var client = new MqttClient(user, user, Token);
        client.ConnectionLost += static () => Assert.Fail("Nobody was to lose the connection.");
        client.PublishArrived += message =>
        {
            heard.Add(ChatMessage.Read(message.Payload)!);
            return message.Topic == Topic;
        };
        Succeed(client.Connect("localhost", ConnectionSockets.ChatPort));
        Fail(client.Subscribe(ChatAddress.OfClan("foxes")));
        Succeed(client.Subscribe(Topic));
        Succeed(client.Publish(Topic, Encoding.UTF8.GetBytes(new ChatMessage { Type = ChatMessageType.UserMessage, Message = "Grüße" }.Write())));
        Until(() => heard.Count == 1);
        // The client sends no PlayerId, so the id in the message that arrives was filled in on its
        // way through the server.
        Assert.Equal(("Grüße", Account.Player.Data.Id), (heard[0].Message, heard[0].PlayerId));

        client.Disconnect();
        Assert.False(client.IsConnected);
        Succeed(client.Connect("localhost", ConnectionSockets.ChatPort));
        Succeed(client.Subscribe(Topic));
        // This message starts in a server transaction instead of at a client, and reaches the
        // handler that was attached before the reconnect.
        Wait(Server.Do(static transaction =>
        {
            new ClanChat(transaction).Say("otters", new ChatMessage { Type = ChatMessageType.SystemMessageJoinedClan });
            return true;
        }));
        Until(() => heard.Count == 2);
    }

    private void Succeed(Task task)
    {
        Wait(task);
        Assert.Null(task.Exception);
    }

    /// <summary>
    /// Polls for completion, then unwraps the task's AggregateException to get at the MqttException
    /// itself.
    /// </summary>
    private MqttException Fail(Task task)
    {
        Until(() => task.IsCompleted);
        return Assert.IsType<MqttException>(task.Exception!.InnerException);
    }
}
