using System.Globalization;
using Serilog;
using Serilog.Core;
using Serilog.Events;
using Serilog.Formatting.Display;
using Serilog.Parsing;

namespace Game.Match.Hosting;

/// <summary>The log of a server in a cluster: warnings and errors, each as one line of JSON.</summary>
public sealed class CollectedLog : ILogEventSink
{
    private static readonly MessageTemplateTextFormatter Sentence = new("{Message:lj}", CultureInfo.InvariantCulture);

    private readonly CustomJsonFormatter _formatter = new();
    private readonly TextWriter _output;

    private CollectedLog(TextWriter output) => _output = output;

    /// <param name="version">The version of the program.</param>
    public static ILogger Create(ServerDefines defines, string version, TextWriter output)
    {
        var log = new LoggerConfiguration()
            .MinimumLevel.Is((LogEventLevel)Math.Max(defines.ClusterLogLevel, (int)LogEventLevel.Warning))
            .Enrich.FromLogContext()
            .Enrich.WithProperty("app", "GameServer")
            .Enrich.WithProperty("version", version);

        // All servers of a machine write into the same stream.
        if (defines.TollanRoomId.Length > 0)
            log.Enrich.WithProperty("room", defines.TollanRoomId);

        return log.WriteTo.Sink(new CollectedLog(output)).CreateLogger();
    }

    public void Emit(LogEvent logEvent)
    {
        // Log collectors group entries by their template. The additional text is for people to read.
        if (logEvent.MessageTemplate.Tokens.Any(static token => token is PropertyToken))
        {
            using var text = new StringWriter();
            Sentence.Format(logEvent, text);
            logEvent.AddPropertyIfAbsent(new LogEventProperty("text", new ScalarValue(text.ToString())));
        }

        using var line = new StringWriter();
        _formatter.Format(logEvent, line);
        _output.Write(line.ToString());
    }
}
