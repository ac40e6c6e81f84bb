using Game.Account.Routes;
using Google.Protobuf;

namespace Game.Screens.RemoteActions;

/// <summary>
/// Queue of requests for the offers of live-ops rules. Only one is pending at a time, so
/// that other requests do not run into the server's rate limit.
/// </summary>
public sealed class OfferRequests
{
    private const int MostWaitingRequests = 8;

    private readonly Queue<Func<Task>> _waiting = [];

    /// <summary>Adds a request. A full queue drops it: no player needs more offers than that at once.</summary>
    public void Add(Func<Task> request)
    {
        if (_waiting.Count == MostWaitingRequests)
            return;

        _waiting.Enqueue(request);
        if (_waiting.Count == 1)
            AskAll().Forget();
    }

    private async Task AskAll()
    {
        while (_waiting.TryPeek(out var request))
        {
            try
            {
                await request();
            }
            catch (Exception failure) when (failure is RequestException or OperationCanceledException)
            {
                // The offer was optional, and the player has not heard of it yet.
            }
            catch (Exception mistake) when (mistake is InvalidProtocolBufferException or InvalidJsonException)
            {
                Log.Warning($"The payload of a rule describes no offer: {mistake.Message}");
            }
            catch (Exception fault)
            {
                // The remaining requests must still be sent.
                Log.Exception(fault);
            }
            finally
            {
                _waiting.Dequeue();
            }
        }
    }
}
