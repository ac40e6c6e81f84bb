using Game.Account;
using Serilog;
using Serilog.Events;
using Serilog.Parsing;

namespace Game.Match.Hosting;

/// <summary>The match server's structured log: message templates with named placeholders and their values.</summary>
/// <remarks>Writes to the logger of the server's runtime, or else to that of the process.</remarks>
public static class ServerLog
{
    private const int LongestQuote = 200;

    public static ILogger Logger => Runtime.Ambient?.Find<ILogger>() ?? Serilog.Log.Logger;

    /// <summary>Makes text from outside safe for one line of the log: shortens it and removes line breaks.</summary>
    public static string Quote(string? text) => (text ?? "").Quote(LongestQuote);

    /// <summary>Logs text from outside as it is. Braces in it are no placeholders.</summary>
    /// <param name="stack">The stack trace of the message; empty for none.</param>
    public static void Say(ILogger logger, LogEventLevel level, string text, Exception? fault = null, string stack = "") =>
        logger.Write(new LogEvent(TimeProvider.System.GetLocalNow(), level, fault, new MessageTemplate(text, [new TextToken(text)]), stack.Length > 0 ? [new LogEventProperty("stack", new ScalarValue(stack))] : []));

    /// <summary>Logs what an operator has decided. A cluster's log leaves out information, so it is a warning there.</summary>
    public static void LogDecision(string decision) =>
        Logger.Write(Logger.IsEnabled(LogEventLevel.Information) ? LogEventLevel.Information : LogEventLevel.Warning, "Operator: {decision:l}", decision);

    public static void LogInfo(string template, params object?[] arguments) => Logger.Information(template, arguments);

    public static void LogDebug(string template, params object?[] arguments) => Logger.Debug(template, arguments);

    public static void LogWarning(string template, params object?[] arguments) => Logger.Warning(template, arguments);

    public static void LogError(string template, params object?[] arguments) => Logger.Error(template, arguments);

    public static void LogException(Exception exception, string template, params object?[] arguments) =>
        Logger.Error(exception, template, arguments);
}
