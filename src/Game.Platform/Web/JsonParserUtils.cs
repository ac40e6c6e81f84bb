using Google.Protobuf;

namespace Game.Platform.Web;

public static class JsonParserUtils
{
    /// <summary>Creates a parser for protocol messages in JSON that skips unknown fields.</summary>
    public static JsonParser NewParser() => new(JsonParser.Settings.Default.WithIgnoreUnknownFields(true));
}
