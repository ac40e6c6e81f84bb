using Google.Protobuf;

namespace Game.Account.Routes;

/// <summary>Extends <see cref="IRequestSender"/>.</summary>
public static class RequestSenderExtensions
{
    /// <summary>Sends a request, and throws if the answer contains a refusal.</summary>
    /// <remarks>Code that awaits the result continues synchronously, as if it awaited the request itself.</remarks>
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
