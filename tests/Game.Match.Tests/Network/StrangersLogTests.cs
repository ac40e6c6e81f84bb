/*
 * Checks what clients can make a server write to its log. Quote is tested directly, while the
 * other tests let clients of a JoiningWorld send floods of messages and count the lines that reach
 * a ServerErrors sink.
 */
using Engine.Network;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Tests.Flow;
using Serilog;

namespace Game.Match.Tests.Network;

/// <summary>Texts from strangers must not be able to forge lines in a server's log.</summary>
public class StrangersLogTests
{
    [Theory]
    [InlineData(null, "")]
    [InlineData("Line\r\n04:00:00 Error forged\u2028\u202e", "Line\\u000d\\u000a04:00:00 Error forged\\u2028\\u202e")]
    public void A_quote_begins_no_line_of_its_own(string? text, string quote)
    {
        Assert.Equal(quote, ServerLog.Quote(text));
        // Long texts are cut to 200 characters.
        Assert.Equal(new string('x', 200), ServerLog.Quote(new string('x', 30_000)));
    }

    [Fact]
    public void Only_players_report_errors_and_only_a_few()
    {
        using var world = new JoiningWorld();
        var log = new ServerErrors();
        world.AsServer(() => Runtime.Current.Set<ILogger>(new LoggerConfiguration().WriteTo.Sink(log).CreateLogger()));
        var eve = world.Knock("none", "eve");
        world.Wait(0.2);
        // Eve has no valid token, so none of her ten errors may reach the log.
        Report(eve, 10);
        Assert.Empty(log.Lines);

        var ann = world.Knock("token-ann", "ann");
        world.Wait(1);
        // Drops what Ann's joining may have logged, so that the count starts with her errors.
        log.Lines.Clear();
        Report(ann, 10);
        Assert.Equal(5, log.Lines.Count);
        // Ten errors of 10,000 characters leave five lines, each with a shortened text and a few
        // words around it.
        Assert.All(log.Lines, static line => Assert.InRange(line.Length, 200, 300));
        // After a minute another error is logged again, which makes 5 + 1 = 6.
        world.Wait(60);
        Report(ann, 1);
        Assert.Equal(6, log.Lines.Count);

        void Report(Knocking client, int errors)
        {
            for (var i = 0; i < errors; i++)
                client.Side.Run(() => client.Side.NetworkClient.Send(new ErrorMessage(1, new string('x', 10_000))));

            world.Wait(0.2);
        }
    }

    [Fact]
    public void A_crowd_without_passes_does_not_fill_the_log()
    {
        using var world = new JoiningWorld();
        var log = new ServerErrors();
        world.AsServer(() => Runtime.Current.Set<ILogger>(new LoggerConfiguration().WriteTo.Sink(log).CreateLogger()));
        var eve = world.Knock("token-eve", "eve");
        world.Wait(1);
        for (var i = 0; i < 200; i++)
            eve.Side.Run(() => eve.Side.NetworkClient.Send(new GameNetworkPlayerReadyMsg("guess", $"nobody {i}", "")));

        world.Wait(0.2);
        // Some of the 200 refusals have to be logged, but far from one line for each.
        Assert.InRange(log.Lines.Count, 10, 60);
    }
}
