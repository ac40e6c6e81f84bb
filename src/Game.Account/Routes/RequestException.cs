using System.Collections.ObjectModel;
using Google.Protobuf;

namespace Game.Account.Routes;

/// <summary>A failed request: the server refused it, or no answer came. Handlers throw it to refuse a request.</summary>
/// <param name="code">Usually one of the <see cref="QuenzaCodes"/>.</param>
/// <param name="message">A text for logs, not for players; by default the code.</param>
/// <param name="answer">The server's answer that contains the code, if there was one.</param>
public sealed class RequestException(string code, string message = "", IMessage? answer = null) : Exception(message.Length > 0 ? message : code)
{
    public string Code => code;

    /// <summary>The kind of failure, for messages to players.</summary>
    public RequestError Error => ClientRequestErrorParser.ParseError(code);

    public IMessage? Answer => answer;

    /// <summary>True if the server has refused the request and changed nothing.
    /// After any other failure, the request may have been carried out.</summary>
    public bool IsRefusal => code is QuenzaCodes.BadRequest or QuenzaCodes.Forbidden or QuenzaCodes.NotFound or QuenzaCodes.Conflict or QuenzaCodes.PreconditionFailed or QuenzaCodes.TooMany;

    /// <summary>Details of the failure, such as the duration of the maintenance.</summary>
    public IReadOnlyDictionary<string, string> Metadata { get; init; } = ReadOnlyDictionary<string, string>.Empty;

    public override string ToString() => $"{code}: {base.ToString()}";
}
