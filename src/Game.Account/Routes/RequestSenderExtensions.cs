using Google.Protobuf;

namespace Game.Account.Routes;

/// <summary>What senders of all interfaces have in common.</summary>
public static class RequestSenderExtensions
{
    /// <summary>Sends a request whose answer may be a refusal.</summary>
    /// <remarks>Whoever awaits runs on inside the call that ends the request, as if it were awaited itself.</remarks>
    public static Task<T> Ask<T>(this IRequestSender sender, Route<T> route, IMessage args) where T : IMessage<T>, new()
    {
        var request = sender.Send<T>(route, args);
        return route.Accepted == null
            ? request
            : request.ContinueWith(
                static (ended, route) => ended.IsCompletedSuccessfully && ((Route<T>)route!).FindRefusal(ended.Result) is { } refusal ? Task.FromException<T>(refusal) : ended,
                route, CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default).Unwrap();
    }
}
