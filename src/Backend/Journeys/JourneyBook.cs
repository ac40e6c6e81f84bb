using System.Text.Json;
using System.Text.Json.Nodes;
using Backend.Hosting;
using Google.Protobuf;

namespace Backend.Journeys;

/// <summary>The journeys as whoever runs the server has written them in "journeys.json", which counts a second later.</summary>
internal sealed class JourneyBook(World world)
{
    public const string File = "journeys.json";

    private static readonly JsonParser Parser = new(JsonParser.Settings.Default.WithIgnoreUnknownFields(true));

    /// <summary>Whoever writes may say why.</summary>
    private static readonly JsonDocumentOptions Reading = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    private readonly HashSet<string> _reported = [];
    private JourneyPlan _plan = new();
    private string _text = "";
    private long _readAt;

    /// <remarks>While somebody is halfway through a change, the last text that made sense holds.</remarks>
    public JourneyPlan Read(long now)
    {
        if (now == _readAt || world.Options.Files?.FindText(File) is not { } text)
            return _plan;

        _readAt = now;
        if (text == _text)
            return _plan;

        _text = text;
        try
        {
            _plan = Parser.Parse<JourneyPlan>(JsonNode.Parse(text, documentOptions: Reading)?.ToJsonString() ?? "{}");
            _reported.Clear();
        }
        catch (Exception exception) when (exception is JsonException or ArgumentException or InvalidProtocolBufferException or InvalidJsonException)
        {
            Report(exception);
        }

        return _plan;
    }

    /// <summary>Tells of a mistake once for each text, since every player meets it again and again.</summary>
    public void Report(Exception mistake)
    {
        if (_reported.Add(mistake.Message))
            world.Options.Report(File, mistake);
    }
}
