using System.Collections.ObjectModel;
using Google.Protobuf;

namespace Game.Account.Routes;

/// <summary>A request that failed: the server refused it, or no answer came. A handler throws it to refuse.</summary>
/// <param name="code">One of <see cref="QuenzaCodes"/>, as a rule.</param>
/// <param name="message">For logs, not for players; the code, unless there is more to say.</param>
/// <param name="answer">What the server said beside its code, if anything.</param>
public sealed class RequestException(string code, string message = "", IMessage? answer = null) : Exception(message.Length > 0 ? message : code)
{
    public string Code => code;

    /// <summary>What kind of failure it is, for those who tell players.</summary>
    public RequestError Error => ClientRequestErrorParser.ParseError(code);

    public IMessage? Answer => answer;

    /// <summary>The server has thought about the request and done nothing. After any other failure nobody knows what has happened.</summary>
    public bool IsRefusal => code is QuenzaCodes.BadRequest or QuenzaCodes.Forbidden or QuenzaCodes.NotFound or QuenzaCodes.Conflict or QuenzaCodes.PreconditionFailed or QuenzaCodes.TooMany;

    /// <summary>Details of an error, such as how long a maintenance lasts.</summary>
    public IReadOnlyDictionary<string, string> Metadata { get; init; } = ReadOnlyDictionary<string, string>.Empty;

    public override string ToString() => $"{code}: {base.ToString()}";
}
