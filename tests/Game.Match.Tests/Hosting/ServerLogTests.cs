/*
 * Checks the JSON lines that the collected log of a game server writes, with an in-memory writer
 * as its output. A test sets the log from CollectedLog.Create in the runtime, calls the static
 * ServerLog methods and reads the entries back through Lines. The last test goes past ServerLog
 * and hands a log event straight to the formatter.
 */
using System.Text.Json.Nodes;
using Game.Match.Hosting;
using Game.Testing;
using Serilog.Events;
using Serilog.Parsing;

namespace Game.Match.Tests.Hosting;

public sealed class ServerLogTests : RuntimeTest
{
    /// <summary>
    /// xUnit creates a new instance for each test case, so the writer starts empty and Lines finds
    /// just the entries of the running case.
    /// </summary>
    private readonly StringWriter _output = new();

    [Theory]
    [InlineData(0, new[] { "Warning", "Error" })]
    [InlineData(3, new[] { "Warning", "Error" })]
    [InlineData(4, new[] { "Error" })]
    [InlineData(5, new string[0])]
    public void A_cluster_collects_only_what_somebody_should_look_at(int level, string[] written)
    {
        Runtime.Set(CollectedLog.Create(new ServerDefines { ClusterLogLevel = level }, "1.2", _output));
        ServerLog.LogDebug("a");
        ServerLog.LogInfo("b");
        ServerLog.LogWarning("c");
        ServerLog.LogError("d");
        Assert.Equal(written, Lines().Select(static line => (string)line["level"]!));
    }

    [Fact]
    public void A_cluster_collects_what_operators_decide()
    {
        Runtime.Set(CollectedLog.Create(new ServerDefines(), "1.2", _output));
        ServerLog.LogDecision("Bo is banned");
        Assert.Equal("Operator: Bo is banned", (string)Assert.Single(Lines())["text"]!);
    }

    [Fact]
    public void Each_entry_is_a_line_of_JSON_with_all_that_it_says()
    {
        Runtime.Set(CollectedLog.Create(new ServerDefines { TollanRoomId = "abc" }, "1.2", _output));
        try
        {
            // Throwing gives the exception a stack trace. The quotes and the line break in its
            // message have to be escaped, since Lines splits at line breaks and half an entry
            // would not parse.
            throw new InvalidOperationException("no \"arena\"\nhere");
        }
        catch (InvalidOperationException exception)
        {
            ServerLog.LogException(exception, "{player} waited {seconds:0.0} s", "Ann", 2.25);
        }

        ServerLog.LogWarning("{@mode} is full", new { Name = "solo" });
        var lines = Lines();
        Assert.Equal(["time", "msg", "@r", "level", "exception", "stackTrace", "player", "seconds", "app", "version", "room", "text"], lines[0].Select(static member => member.Key));
        Assert.Equal("{player} waited {seconds:0.0} s", (string)lines[0]["msg"]!);
        Assert.Equal("Ann waited 2.3 s", (string)lines[0]["text"]!);
        Assert.Equal("2.3", (string)lines[0]["@r"]![0]!);
        Assert.Equal("no \"arena\"\nhere", (string)lines[0]["exception"]!);
        Assert.Contains(nameof(ServerLogTests), (string)lines[0]["stackTrace"]!);
        Assert.Equal(("GameServer", "abc", 2.25), ((string)lines[0]["app"]!, (string)lines[0]["room"]!, (double)lines[0]["seconds"]!));
        Assert.Matches(@"^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{7}Z$", (string)lines[0]["time"]!);
        Assert.Equal(["time", "msg", "level", "mode", "app", "version", "room", "text"], lines[1].Select(static member => member.Key));
        Assert.Equal("solo", (string)lines[1]["mode"]!["Name"]!);
    }

    [Fact]
    public void A_name_that_could_be_taken_for_one_of_the_format_is_told_apart()
    {
        var template = new MessageTemplateParser().Parse("x");
        new CustomJsonFormatter().Format(new LogEvent(default, LogEventLevel.Error, null, template, [new LogEventProperty("@r", new ScalarValue(1))]), _output);
        Assert.Contains("\"@@r\":1", _output.ToString());
    }

    private JsonObject[] Lines() => [.. _output.ToString().Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(static line => JsonNode.Parse(line)!.AsObject())];
}
