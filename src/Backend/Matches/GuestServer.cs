using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Backend.Matches;

/// <summary>Takes the place of the account server for match servers that only guests use.</summary>
/// <remarks>Thread-safe.</remarks>
/// <param name="gameMode">The game mode of all matches.</param>
/// <param name="config">The game configuration, which lists the animals that guests can choose.</param>
public sealed class GuestServer(string gameMode, ConfigGameInfo config)
{
    private readonly MatchServerRoutes _routes = new();
    private readonly GuestMatches _matches = new(gameMode, config);

    /// <summary>Answers a request; throws a <see cref="RequestException"/> if the route is unknown or the argument is damaged.</summary>
    public async Task<byte[]> Answer(string route, byte[] request)
    {
        // These handlers never wait, so each one has finished when the lock is released.
        Task<IMessage> answer;
        lock (_matches)
            answer = _routes.Answer(route, request, _matches);

        return (await answer.ConfigureAwait(false)).ToByteArray();
    }
}

/// <summary>The routes of match servers.</summary>
[Handlers] internal sealed partial class MatchServerRoutes : Dispatcher<GuestMatches>;
