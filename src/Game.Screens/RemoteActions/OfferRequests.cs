using Game.Account.Routes;
using Google.Protobuf;

namespace Game.Screens.RemoteActions;

/// <summary>Asks the server for the offers that rules want to make, one after the other, so that nothing else has to wait for them (rate limit).</summary>
public sealed class OfferRequests
{
    private const int MostWaiting = 8;

    private readonly Queue<Func<Task>> _waiting = [];

    /// <summary>A player who could get more offers than that at once is better off without.</summary>
    public void Add(Func<Task> request)
    {
        if (_waiting.Count == MostWaiting)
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
                // The player does not miss an offer of which he has never heard.
            }
            catch (Exception mistake) when (mistake is InvalidProtocolBufferException or InvalidJsonException)
            {
                Log.Warning($"The payload of a rule describes no offer: {mistake.Message}");
            }
            catch (Exception fault)
            {
                // Those behind it must not wait for ever.
                Log.Exception(fault);
            }
            finally
            {
                _waiting.Dequeue();
            }
        }
    }
}
