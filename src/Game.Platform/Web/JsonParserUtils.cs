using Google.Protobuf;

namespace Game.Platform.Web;

public static class JsonParserUtils
{
    /// <summary>A parser for protocol messages written as JSON that skips fields it does not know.</summary>
    public static JsonParser NewParser() => new(JsonParser.Settings.Default.WithIgnoreUnknownFields(true));
}
