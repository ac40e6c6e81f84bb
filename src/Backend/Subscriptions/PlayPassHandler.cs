/*
 * Finds a player's waiting letters by their id prefix, reports in the authentication answer
 * whether there are any, and claims them together on request.
 */
using Backend.Hosting;
using Backend.Players;
using Game.Account.Subscriptions;
using Protos;

namespace Backend.Subscriptions;

/// <summary>Gives the rewards of a play pass. They wait as letters, whose ids share a prefix.</summary>
internal sealed class PlayPassHandler(Visit visit) : IPlayPass, IArrival
{
    public const string Mark = "play-pass-";

    private string[] Pending => [.. MailRules.FindWaiting(visit.Account).Where(static id => id.StartsWith(Mark, StringComparison.Ordinal))];

    public void Complete(AuthenticatePlayerAnswer answer) => answer.GooglePlayPass = new DataGooglePlayPass { HasGooglePlayPassRewards = Pending.Length > 0 };

    public async Task<RewardList> ClaimPendingRewards()
    {
        // Pending is a finished array before the first claim, so claims that change the mail
        // cannot disturb this loop.
        var content = new RewardList { Rewards = { Pending.SelectMany(id => MailRules.Claim(visit.Account, id, visit.Now, visit.Random).Rewards) } };
        new MailHandler(visit).Tell();
        return content;
    }
}
