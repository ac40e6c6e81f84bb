using Engine.Ui;
using Game.Account;
using Game.Account.Routes;
using Game.Metagame.Inbox;
using Game.Metagame.Rewards;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Screens.Inbox;

/// <summary>Shows what waits for the player in his mail, and lets him take it.</summary>
[Screen, ShowsWallet]
public sealed partial class InboxViewController : MenuController<InboxView>
{
    [Dependency] private partial AccountMailbox Mailbox { get; }
    [Dependency] private partial RewardPresentation Presentation { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    [Bind] public IReadOnlyList<Mail> Mails => [.. Mailbox.Claims.Select(static claim => new Mail(claim))];
    [Bind] public partial bool IsClaiming { get; private set; }

    protected override void Present()
    {
        base.Present();
        Session.IsInInbox = true;
    }

    protected override void Dismiss()
    {
        base.Dismiss();
        Session.IsInInbox = false;
    }

    [Handler] private void Claim(Mail mail) => ClaimRewards(mail.Claim).Forget();

    private async Task ClaimRewards(MailboxClaim claim)
    {
        if (await Fetch(claim) is { } collected)
            await Presentation.Show(collected, "inbox");
    }

    /// <returns>None when the player gets nothing, and knows why.</returns>
    private async Task<CollectedRewards?> Fetch(MailboxClaim claim)
    {
        IsClaiming = true;
        try
        {
            if (await Mailbox.Claim(claim) is { Rewards.Count: > 0 } collected)
                return collected;

            Wireframe.ShowMessage("claim_reward_already_claimed", ToastMessageType.Warning);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Wireframe.ShowMessage("claim_reward_failed", ToastMessageType.Error);
        }
        finally
        {
            IsClaiming = false;
        }

        return null;
    }

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        var now = Runtime.Current.Get<SafeClock>().Now();
        Runtime.Current.Get<AccountMailbox>().Take(new GetClaimsAnswer
        {
            Claims =
            {
                new MailboxClaim { ClaimId = "1", Message = "mail_code", CreatedAt = new Timestamp { Seconds = now - 120 }, Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 50 }, new Reward { Category = RewardCategory.Chest, Type = "chest_2", Amount = 1 } } },
                new MailboxClaim { ClaimId = "2", Message = "mail_present", CreatedAt = new Timestamp { Seconds = now - 90_000 }, Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 300 } } },
            },
        });
    }
}

/// <summary>A letter with a present in it.</summary>
public sealed partial class Mail(MailboxClaim claim)
{
    [Dependency] private static partial SafeClock Clock { get; }

    public MailboxClaim Claim => claim;
    [Bind] public IReadOnlyList<Reward> Rewards => claim.Rewards;

    /// <summary>Servers write plain texts, or name one of the game's.</summary>
    [Bind] public string Message => LocalizationManager.GetLocalizedString(claim.Message);

    [Bind] public string Age => LocalizationManager.GetLocalizedString("mail_age", TimeTexts.SimplePrettyStringFromSeconds(Math.Max(60, Clock.Now() - claim.CreatedAt.Seconds)));
}
