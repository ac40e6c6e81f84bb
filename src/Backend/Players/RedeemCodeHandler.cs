using Backend.Hosting;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Backend.Players;

/// <summary>Sends players the presents that their codes are good for.</summary>
internal sealed class RedeemCodeHandler(Visit visit) : IRedeemCodes
{
    public async Task<DefaultAnswer> RedeemCode(RedeemCodeArgs args)
    {
        var code = args.Code.Trim().ToUpperInvariant();
        var content = visit.Options.FindCode(code) ?? throw new RequestException(QuenzaCodes.NotFound, "no such code");
        if (!visit.Once($"code:{code}:{visit.Player.Id}"))
            throw new RequestException(QuenzaCodes.Conflict, "The player has used the code before.");

        MailRules.Send(visit.Account, $"code-{code}", content, visit.Now, "mail_code");
        new MailHandler(visit).Tell();
        return new DefaultAnswer();
    }
}
