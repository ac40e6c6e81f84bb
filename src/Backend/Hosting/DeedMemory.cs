using Game.Account.Routes;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Backend.Hosting;

/// <summary>Knows how a player's last deeds went, in case he has not heard it: sent again, they are answered again and not done again (idempotency).</summary>
/// <remarks>
/// It is stored with what they have changed, so it is right after any end of this program as well. A refusal has changed nothing, and is thought over anew.
/// One belongs to each connection: while its player asks for one thing after the other, nobody else here changes what is known of him.
/// </remarks>
internal sealed class DeedMemory
{
    /// <summary>More than a player's program asks at once, as when he has seen a page of new stickers, and enough for what other ones of his have left behind.</summary>
    private const int MostAnswers = 256;

    private const int MostBytes = 1 << 15;

    /// <summary>What is longer is read again each time, so that thousands of players leave room for others.</summary>
    private const int MostBytesAtHand = 1 << 10;

    /// <summary>What is stored; none when it has to be read.</summary>
    private KnownAnswers? _known;

    /// <summary>The <see cref="Storage.Database.Version"/> for which that holds.</summary>
    private long _version;

    /// <summary>What the player was told, or would have been; none when he has not asked yet, or in vain.</summary>
    public IMessage? Recall(Visit visit, Deed deed)
    {
        if (_known == null || _version != visit.Database.Version)
            (_known, _version) = (visit.Account.Get<KnownAnswers>().Data, visit.Database.Version);

        return _known.Answers.FirstOrDefault(known => known.Deed == deed.Name) is { } found ? Empty.Parser.ParseFrom(found.Message) : null;
    }

    /// <summary>Remembers how something went that could not be recalled.</summary>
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
