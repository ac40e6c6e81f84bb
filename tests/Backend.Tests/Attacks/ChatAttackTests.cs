/*
 * Floods a clan's chat over MQTT, changes membership in quick succession and sends a badge with
 * unknown content, and checks what the server lets through. Listen opens a chat connection and
 * subscribes it to the clan, Say publishes to the clan and Hear reads the next packet. Listen and
 * Say take the clan's id from _clan, so a test must create the clan and set the field before it
 * calls them.
 */
using System.Text;
using Game.Account.Clans;
using Game.Account.Connection;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Attacks;

/// <summary>An attacker floods the clans' chat, to keep the server busy or to drive out other messages.</summary>
public sealed class ChatAttackTests : AttackTest
{
    private string _clan = "";

    public ChatAttackTests() => Config.ConfigClan = new ConfigClan { Capacity = 50 };

    /// <summary>A new connection does not reset the limit.</summary>
    [Fact]
    public async Task A_player_says_little_over_any_number_of_connections()
    {
        var (ann, eve) = (await Login(), await Login());
        _clan = (await IClans.Over(ann).CreateClan(new ClanCreationArgs { Name = "Otters", AllowApplication = true, AutoApprove = true })).ClanId;
        await IClans.Over(eve).ApplyForClan(new ClanApplicationArgs { ClanId = _clan });

        // Ann subscribes before the first spam is sent; otherwise she would miss messages and the
        // count below would prove nothing.
        var heard = await Listen(Neighbour, ann);
        // Five connections with five messages each make 25, of which Ann may hear only five in
        // all. A limit for each connection would let all 25 through.
        for (var i = 0; i < 5; i++)
        {
            var stream = await Listen(Attacker, eve);
            for (var message = 0; message < 5; message++)
                await Say(stream, "spam");

            // The answer to a ping shows that the server has handled all messages before it.
            await stream.WriteAsync(new MqttPacket(MqttPacketType.Ping, []).Write());
            while ((await Hear(stream)).Type != MqttPacketType.PingAnswer)
            {
            }
        }

        Wait(seconds: 2);
        await Say(heard, "Who is that?");
        var messages = new List<string>();
        // Messages of one connection arrive in order, so everything that was let through has been
        // read once Ann's own message appears.
        while (messages.LastOrDefault() != "Who is that?")
        {
            var packet = await Hear(heard);
            // The topic stands before the message in the packet and must be read first, or
            // ReadRest would return both.
            packet.ReadText();
            messages.Add(ChatMessage.Read(packet.ReadRest())!.Message);
        }

        Assert.Equal(["spam", "spam", "spam", "spam", "spam", "Who is that?"], messages);
    }

    [Fact]
    public async Task Nobody_enters_and_leaves_a_clan_all_the_time()
    {
        var (ann, eve) = (await LogIn(Neighbour), await Connect(Attacker));
        var id = (await ILogin.Over(eve).Authenticate(new AuthenticatePlayerArgs())).DataPlayer.Id;
        var clan = (await IClans.Over(ann).CreateClan(new ClanCreationArgs { Name = "Otters", AllowApplication = true, AutoApprove = true })).ClanId;
        // Two rounds of entering and leaving are allowed; the third application is refused
        // although the clan approves everybody.
        for (var i = 0; i < 2; i++)
        {
            await IClans.Over(eve).ApplyForClan(new ClanApplicationArgs { ClanId = clan });
            await IClans.Over(eve).RemoveMember(new DefaultArgs { Parameter = id });
        }

        var refusal = await Assert.ThrowsAsync<RequestException>(() => IClans.Over(eve).ApplyForClan(new ClanApplicationArgs { ClanId = clan }));
        Assert.Equal(QuenzaCodes.TooMany, refusal.Code);
    }

    /// <summary>Unknown fields of a clan's badge would be sent to all players with each list of clans.</summary>
    [Fact]
    public async Task What_nobody_understands_of_a_clan_is_kept_nowhere()
    {
        var eve = await Login();
        var badge = ClanBadge.Parser.ParseFrom([0xfa, 0x7f, 0xd0, 0x0f, .. new byte[2000]]);
        // Four bytes before 2000 bytes of content make 2004. The check shows that the parser keeps
        // the unknown field, so the badge really carries it to the server.
        Assert.Equal(2004, badge.CalculateSize());
        await IClans.Over(eve).CreateClan(new ClanCreationArgs { Name = "Otters", Badge = badge });
        // Equality of generated Protobuf messages includes unknown fields, so a badge that had
        // kept them would differ from an empty one.
        Assert.Equal(new ClanBadge(), (await eve.Look(static account => account.Clan.Data)).Badge);
    }

    /// <summary>
    /// Fails after 60 seconds instead of hanging the test when the expected packet never comes.
    /// </summary>
    private static async Task<MqttPacket> Hear(Stream stream)
    {
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(60));
        return (await MqttPacket.Read(stream, limit.Token))!;
    }

    private async Task Say(Stream stream, string text) =>
        await stream.WriteAsync(MqttPacket.Publish(ChatAddress.OfClan(_clan), 0, Encoding.UTF8.GetBytes(new ChatMessage { Type = ChatMessageType.UserMessage, Message = text }.Write())).Write());

    private async Task<Stream> Listen(string from, TestPlayer player)
    {
        var stream = (await Chat(from, player.Id, player.Welcome.Token))!;
        // Waiting for the answer makes sure that the subscription holds before the caller goes on.
        await stream.WriteAsync(new MqttPacket(MqttPacketType.Subscribe, [0, 1, .. MqttPacket.Encode(ChatAddress.OfClan(_clan)), 0]).Write());
        Assert.Equal(MqttPacketType.SubscribeAnswer, (await Hear(stream)).Type);
        return stream;
    }
}
