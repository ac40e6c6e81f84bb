using Game.Account;
using Game.Account.Routes;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Backend.Hosting;

/// <summary>Knows how a player's last deeds went, in case he has not heard it: sent again, they are answered again and not done again (idempotency).</summary>
/// <remarks>
/// It is stored with what they have changed, so it is right after any end of this program as well. A refusal has changed nothing, and is thought over anew.
/// </remarks>
internal sealed class DeedMemory(PlayerAccount account)
{
    /// <summary>More than a player's program asks at once, as when he has seen a page of new stickers, and enough for what other ones of his have left behind.</summary>
    private const int MostAnswers = 256;

    private const int MostBytes = 1 << 15;

    private readonly Section<KnownAnswers> _known = account.Get<KnownAnswers>();

    /// <summary>What the player was told, or would have been; none when he has not asked yet, or in vain.</summary>
    public IMessage? Recall(Deed deed) =>
        _known.Data.Answers.FirstOrDefault(known => known.Deed == deed.Name) is { } found ? Empty.Parser.ParseFrom(found.Message) : null;

    public void Keep(Deed deed, IMessage answer)
    {
        var answers = _known.Data.Answers;
        for (var i = answers.Count - 1; i >= 0; i--)
        {
            if (deed.Settles(answers[i].Deed))
                answers.RemoveAt(i);
        }

        answers.Add(new KnownAnswers.Types.Answer { Deed = deed.Name, Message = answer.ToByteString() });
        while (answers.Count > 1 && (answers.Count > MostAnswers || _known.Data.CalculateSize() > MostBytes))
            answers.RemoveAt(0);

        _known.Touch();
    }
}
