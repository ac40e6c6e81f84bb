using Game.Account;
using Serilog;
using Serilog.Events;
using Serilog.Parsing;

namespace Game.Match.Hosting;

/// <summary>The match server's structured log: message templates with named places and what belongs there.</summary>
/// <remarks>Writes to the logger that the server put into its runtime, else to the process's.</remarks>
public static class ServerLog
{
    private const int LongestQuote = 200;

    public static ILogger Logger => Runtime.Ambient?.Find<ILogger>() ?? Serilog.Log.Logger;

    /// <summary>What somebody else wrote, made fit for a line: short, and without what would begin another one.</summary>
    public static string Quote(string? text) => (text ?? "").Quote(LongestQuote);

    /// <summary>Logs what somebody else has put into words, braces and all.</summary>
    /// <param name="stack">Where it was said; empty if nobody needs to know.</param>
    public static void Say(ILogger logger, LogEventLevel level, string text, Exception? fault = null, string stack = "") =>
        logger.Write(new LogEvent(TimeProvider.System.GetLocalNow(), level, fault, new MessageTemplate(text, [new TextToken(text)]), stack.Length > 0 ? [new LogEventProperty("stack", new ScalarValue(stack))] : []));

    public static void LogInfo(string template, params object?[] arguments) => Logger.Information(template, arguments);

    public static void LogDebug(string template, params object?[] arguments) => Logger.Debug(template, arguments);

    public static void LogWarning(string template, params object?[] arguments) => Logger.Warning(template, arguments);

    public static void LogError(string template, params object?[] arguments) => Logger.Error(template, arguments);

    public static void LogException(Exception exception, string template, params object?[] arguments) =>
        Logger.Error(exception, template, arguments);
}
