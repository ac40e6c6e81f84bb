using Backend.Hosting;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Backend.Players;

/// <summary>Sends players the rewards of codes that they enter.</summary>
internal sealed class RedeemCodeHandler(Visit visit) : IRedeemCodes
{
    /// <summary>Limits wrong codes: typing errors need few tries, guessing needs many.</summary>
    private static readonly RateLimit Misses = new(10, 60 * 60);

    private const string Prefix = "code-";

    /// <summary>The code from which a letter comes; null for other letters.</summary>
    public static string? FindCode(string letter) => letter.StartsWith(Prefix, StringComparison.Ordinal) ? letter[Prefix.Length..] : null;

    public async Task<DefaultAnswer> RedeemCode(RedeemCodeArgs args)
    {
        var code = args.Code.Trim().ToUpperInvariant();
        visit.CheckLimit("wrong code", Misses);
        if (visit.Options.FindCode(code) is not { } content)
        {
            visit.Limit("wrong code", Misses);
            throw new RequestException(QuenzaCodes.NotFound, "no such code");
        }

        if (!visit.Once($"code:{code}:{visit.Player.Id}"))
            throw new RequestException(QuenzaCodes.Conflict, "The player has used the code before.");

        MailRules.Send(visit.Account, Prefix + code, content, visit.Now, "mail_code");
        new MailHandler(visit).Tell();
        return new DefaultAnswer();
    }
}
