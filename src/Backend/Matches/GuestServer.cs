using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Backend.Matches;

/// <summary>The metagame as match servers see it.</summary>
/// <remarks>Any thread may ask.</remarks>
/// <param name="gameMode">What is played.</param>
/// <param name="config">The game configuration, which names the animals that guests can be.</param>
/// <param name="allowsLuggage">Guests may bring along more than their animals, see <see cref="GuestLuggage"/>.</param>
public sealed class GuestServer(string gameMode, ConfigGameInfo config, bool allowsLuggage = true)
{
    private readonly MatchServerRoutes _routes = new();
    private readonly GuestMatches _matches = new(gameMode, config, allowsLuggage);

    /// <summary>Answers a request; fails with a <see cref="RequestException"/> when there is no such route or its argument is damaged.</summary>
    public async Task<byte[]> Answer(string route, byte[] request)
    {
        // These handlers wait for nothing, so that each is done when the next begins.
        Task<IMessage> answer;
        lock (_matches)
            answer = _routes.Answer(route, request, _matches);

        return (await answer.ConfigureAwait(false)).ToByteArray();
    }
}

/// <summary>The routes of match servers.</summary>
[Handlers] internal sealed partial class MatchServerRoutes : Dispatcher<GuestMatches>;
