using System.Security.Cryptography;
using System.Text;
using Backend.Storage;

namespace Backend.Hosting;

/// <summary>A request of somebody who may not have logged in. It is a visit once it is known whose.</summary>
internal sealed class Entrance(World world, Session session) : Visit(world)
{
    private const int TokenBytes = 32;

    public string ConfigHash => World.ConfigHash;

    /// <summary>Lets in whoever shows an account's token; false when it is none.</summary>
    public bool Admit(string token)
    {
        if (Database.Find("SELECT id FROM players WHERE token = ?1", HashOf(token)) is not string id)
            return false;

        Admit(Find(id)!);
        return true;
    }

    /// <summary>Makes an account and lets its owner in.</summary>
    /// <returns>The token, which nobody can find out again.</returns>
    public string Create()
    {
        var token = Convert.ToHexString(RandomNumberGenerator.GetBytes(TokenBytes));
        Admit(Add(Participant.Create(World, this, Guid.NewGuid().ToString(), HashOf(token))));
        return token;
    }

    public bool Leave()
    {
        World.Sessions.Leave(session.PlayerId, session);
        return true;
    }

    private static byte[] HashOf(string token) => SHA256.HashData(Encoding.UTF8.GetBytes(token));

    private void Admit(Participant player)
    {
        Player = player;
        Afterwards(() => session.Enter(player.Id));
    }
}
