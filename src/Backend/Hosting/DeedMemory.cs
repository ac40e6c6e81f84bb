using Game.Account.Routes;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Backend.Hosting;

/// <summary>Stores the answers to a player's last requests: if the client did not
/// receive one and retries, it gets the same answer again (idempotency).</summary>
/// <remarks>
/// Answers are stored in the same transaction as the changes they report, so they match after a crash too. A refused request has changed nothing, and
/// a retry is handled anew. Each connection has its own memory. While its player is connected, no other connection changes these answers.
/// </remarks>
internal sealed class DeedMemory
{
    /// <summary>The most stored answers: more than a client requests at once, for instance after showing
    /// a page of new stickers, with room for answers left over from the player's other devices.</summary>
    private const int MostAnswers = 256;

    private const int MostBytes = 1 << 15;

    /// <summary>The size in bytes up to which answers are cached. Longer answers are read
    /// from the account each time, to save memory with thousands of players.</summary>
    private const int MostBytesAtHand = 1 << 10;

    /// <summary>Cache of the stored answers; null if they have to be read.</summary>
    private KnownAnswers? _known;

    /// <summary>The <see cref="Storage.Database.Version"/> for which the cache is valid.</summary>
    private long _version;

    /// <summary>The stored answer to a request; null if the request is new or was refused.</summary>
    public IMessage? Recall(Visit visit, Deed deed)
    {
        if (_known == null || _version != visit.Database.Version)
            (_known, _version) = (visit.Account.Get<KnownAnswers>().Data, visit.Database.Version);

        return _known.Answers.FirstOrDefault(known => known.Deed == deed.Name) is { } found ? Empty.Parser.ParseFrom(found.Message) : null;
    }

    /// <summary>Stores the answer to a request for which <see cref="Recall"/> found none.</summary>
    public void Keep(Visit visit, Deed deed, IMessage answer)
    {
        var next = new KnownAnswers { Answers = { _known!.Answers.Where(known => !deed.Settles(known.Deed)) } };
        next.Answers.Add(new KnownAnswers.Types.Answer { Deed = deed.Name, Message = answer.ToByteString() });
        while (next.Answers.Count > 1 && (next.Answers.Count > MostAnswers || next.CalculateSize() > MostBytes))
            next.Answers.RemoveAt(0);

        visit.Account.Replace(next);
        visit.Afterwards(() => _known = next.CalculateSize() > MostBytesAtHand ? null : next);
    }
}
