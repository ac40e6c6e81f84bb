using System.Globalization;
using Serilog.Events;
using Serilog.Formatting;
using Serilog.Formatting.Json;
using Serilog.Parsing;

namespace Game.Match.Hosting;

/// <summary>Writes each entry of a server's log as one line of JSON, for the log collector of a cluster.</summary>
public sealed class CustomJsonFormatter : ITextFormatter
{
    private readonly JsonValueFormatter _valueFormatter = new("$type");

    public void Format(LogEvent logEvent, TextWriter output)
    {
        output.Write("{\"time\":\"");
        output.Write(logEvent.Timestamp.UtcDateTime.ToString("O", CultureInfo.InvariantCulture));
        output.Write("\",\"msg\":");
        JsonValueFormatter.WriteQuotedJsonString(logEvent.MessageTemplate.Text, output);
        WriteRenderings(logEvent, output);
        output.Write(",\"level\":\"");
        output.Write(logEvent.Level);
        output.Write('"');
        if (logEvent.Exception is { } exception)
        {
            output.Write(",\"exception\":");
            JsonValueFormatter.WriteQuotedJsonString(exception.Message, output);
            output.Write(",\"stackTrace\":");
            // An exception that was never thrown has no stack trace, and gets an empty string
            // here.
            JsonValueFormatter.WriteQuotedJsonString(exception.StackTrace ?? "", output);
        }

        foreach (var (name, value) in logEvent.Properties)
        {
            output.Write(',');
            JsonValueFormatter.WriteQuotedJsonString(name.StartsWith('@') ? $"@{name}" : name, output);
            output.Write(':');
            _valueFormatter.Format(value, output);
        }

        output.WriteLine('}');
    }

    /// <summary>Writes placeholders with a format as rendered text. The collector could not render them from the values alone.</summary>
    private static void WriteRenderings(LogEvent logEvent, TextWriter output)
    {
        // The separator also serves as state: it opens the array before the first rendering and is
        // a comma afterwards, so a template without formats writes nothing. For "{Took:0.00} by
        // {Name}" with Took at 1.5, the array is ["1.50"].
        var separator = ",\"@r\":[";
        foreach (var token in logEvent.MessageTemplate.Tokens.OfType<PropertyToken>().Where(static token => token.Format != null))
        {
            output.Write(separator);
            using var rendered = new StringWriter();
            token.Render(logEvent.Properties, rendered, CultureInfo.InvariantCulture);
            JsonValueFormatter.WriteQuotedJsonString(rendered.ToString(), output);
            separator = ",";
        }

        if (separator == ",")
            output.Write(']');
    }
}
