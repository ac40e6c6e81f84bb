using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using System.Text;
using Game.Account.Clans;
using Game.Account.Connection;
using Game.Account.Players;
using Protos;

namespace Benchmarks.Account;

/// <summary>
/// Measures the chat with a thousand players in fifty clans: the processor time of the server, which is a separate process, and the delay
/// of messages.
/// </summary>
internal static class ChatLoad
{
    private const int Clans = 50;
    private const int MembersPerClan = 20;
    private const int SecondsBetweenMessages = 20;
    private const int SecondsOfSilence = 15;
    private const int Rounds = 3;

    private static readonly string[] Texts = ["Hello!", "Who plays a round with us?", "今晚一起打团队赛吗？我八点之后有空。", "That was close. I was down to my last heart when the bear came around the corner!"];

    /// <summary>The sending time of each message, until the first member of the clan has received it.</summary>
    private static readonly ConcurrentDictionary<string, long> UnderWay = [];

    private static readonly ConcurrentBag<double> Times = [];

    public static async Task Run()
    {
        var folder = Directory.CreateTempSubdirectory("chat");
        using var server = AccountCrash.Start("attacks", "serve", folder.FullName);
        var ports = (await server.StandardOutput.ReadLineAsync())!.Split(' ').Select(static port => int.Parse(port, CultureInfo.InvariantCulture)).ToArray();
        var members = new List<(Stream Line, string Topic)>();
        for (var clan = 0; clan < Clans; clan++)
            members.AddRange(await Gather(clan, ports[0], ports[1]));

        var silence = await MeasureWork(server, () => Task.Delay(TimeSpan.FromSeconds(SecondsOfSilence)));
        var talk = await MeasureWork(server, () => Talk([.. members.OrderBy(static _ => Random.Shared.Next())]));
        double[] sorted = [.. Times.Order()];
        Console.WriteLine(FormattableString.Invariant($"{members.Count} members in {Clans} clans take {silence:0.000} of a core while they are silent, and {talk:0.000} while each says something every {SecondsBetweenMessages} s."));
        Console.WriteLine(FormattableString.Invariant(
            $"Others hear it after {sorted[sorted.Length / 2]:0.0} ms, 99 of 100 messages within {sorted[sorted.Length * 99 / 100]:0.0} ms, the slowest after {sorted[^1]:0.0} ms; {UnderWay.Count} of {sorted.Length + UnderWay.Count} were lost."));
        server.Kill();
        await server.WaitForExitAsync();
        folder.Delete(recursive: true);
    }

    /// <summary>Creates a clan whose members all have the same address, as in a school.</summary>
    private static async Task<List<(Stream Line, string Topic)>> Gather(int clan, int port, int chatPort)
    {
        var (address, clanId, members) = ($"127.0.1.{clan + 1}", "", new List<(Stream, string)>());
        for (var i = 0; i < MembersPerClan; i++)
        {
            var player = await PlayerConnection.Open(port, from: address);
            var welcome = await ILogin.Over(player).Authenticate(new AuthenticatePlayerArgs());
            if (i == 0)
                clanId = (await IClans.Over(player).CreateClan(new ClanCreationArgs { Name = $"Clan {clan}", AllowApplication = true, AutoApprove = true })).ClanId;
            else
                await IClans.Over(player).ApplyForClan(new ClanApplicationArgs { ClanId = clanId });

            var line = await PlayerConnection.OpenChat(chatPort, address, welcome.DataPlayer.Id, welcome.Token);
            await line.WriteAsync(new MqttPacket(MqttPacketType.Subscribe, [0, 1, .. MqttPacket.Encode(ChatAddress.OfClan(clanId)), 0]).Write());
            _ = i == 0 ? Hear(line) : line.CopyToAsync(Stream.Null);
            members.Add((line, ChatAddress.OfClan(clanId)));
        }

        return members;
    }

    private static async Task Hear(Stream line)
    {
        while (await MqttPacket.Read(line, CancellationToken.None) is { } packet)
        {
            if (packet.Type != MqttPacketType.Publish)
                continue;

            packet.ReadText();
            if (ChatMessage.Read(packet.ReadRest()) is { } message && UnderWay.TryRemove(message.Id, out var sent))
                Times.Add(Stopwatch.GetElapsedTime(sent).TotalMilliseconds);
        }
    }

    /// <summary>Sends messages at a fixed rate, without waiting for earlier ones to arrive.</summary>
    private static async Task Talk((Stream Line, string Topic)[] members)
    {
        var clock = Stopwatch.StartNew();
        for (var i = 0; i < Rounds * members.Length; i++)
        {
            while (clock.Elapsed.TotalSeconds < i * SecondsBetweenMessages / (double)members.Length)
                await Task.Delay(1);

            var (line, topic) = members[i % members.Length];
            var message = new ChatMessage { Type = ChatMessageType.UserMessage, Message = Texts[i % Texts.Length] };
            UnderWay[message.Id] = Stopwatch.GetTimestamp();
            await line.WriteAsync(MqttPacket.Publish(topic, 0, Encoding.UTF8.GetBytes(message.Write())).Write());
        }

        await Task.Delay(TimeSpan.FromSeconds(1));
    }

    /// <returns>The server's processor time as a share of one core.</returns>
    internal static async Task<double> MeasureWork(Process server, Func<Task> act)
    {
        server.Refresh();
        var (before, begin) = (server.TotalProcessorTime, Stopwatch.GetTimestamp());
        await act();
        server.Refresh();
        return (server.TotalProcessorTime - before) / Stopwatch.GetElapsedTime(begin);
    }
}
