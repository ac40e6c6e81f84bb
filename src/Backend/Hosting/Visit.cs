using Backend.Storage;
using Game.Account;
using Game.Account.Routes;
using Google.Protobuf;

namespace Backend.Hosting;

/// <summary>One request of a player: his account, the time, chance, and everybody else.</summary>
/// <remarks>A handler takes it as its one constructor argument. When the handler throws, nothing has happened.</remarks>
internal class Visit : Transaction
{
    /// <exception cref="RequestException">Whoever asks has not logged in.</exception>
    public Visit(World world, Session session) : base(world) =>
        Player = Find(session.PlayerId) ?? throw new RequestException(QuenzaCodes.Unauthorized, "not logged in");

    protected Visit(World world) : base(world) => Player = null!;

    /// <summary>Who asks.</summary>
    public Participant Player { get; protected set; }

    public PlayerAccount Account => Player.Account;

    /// <summary>Tells the player something, before he gets his answer.</summary>
    public void Send<T>(Push<T> push, T message) where T : IMessage<T>, new() => Player.Send(push, message);
}
