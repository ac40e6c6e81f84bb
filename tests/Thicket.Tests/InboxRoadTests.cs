/*
 * Runs whole clients against the account server and checks that gifts in the inbox count once and
 * that a new page brings its tab. Operator content is published as files, letters are sent by
 * changing the account, and the tests then compare the gems and the mailbox's list of claims. Most
 * calls only start something, so the tests run frames with Until or Wait before they look at the
 * result.
 */
using Backend.Players;
using Game.LiveOps.Inbox;
using Game.Metagame.Inbox;
using Game.Platform.Publisher;
using Game.Screens.Inbox;
using Game.Screens.Pages;
using Game.Screens.Widgets;
using Protos;

namespace Thicket.Tests;

/// <summary>The operator writes news with a gift while server and game run.</summary>
public sealed class InboxRoadTests : AccountsTest
{
    [Fact]
    public void A_present_in_the_news_counts_once_however_often_it_is_tapped()
    {
        Publish("inbox/news/zh-CN.html", """<html><body><article><a class="button" href="yarvo-claim://code-OTTERS">Gems!</a></article></body></html>""");
        File.WriteAllText(Path.Combine(Folder, "codes.json"), """{"OTTERS": {"rewards": [{"category": "currency", "type": "hard", "amount": 50}]}}""");
        using var player = new PlayerProgram(Accounts, hostsMatches: true);
        var gems = player.Account.Wallet.Gems;
        player.Open<InboxViewController>();
        var page = player.Runtime.Scenes.FindFirst<WebView>()!;
        for (var i = 0; i < 3; i++)
        {
            PrimaryButton? button = null;
            // The condition stores the button that it finds, so the variable holds an existing one
            // when the wait ends.
            player.Until(() => (button = page.GetComponentsInChildren<PrimaryButton>().FirstOrDefault()).Exists());
            player.Wait(1);
            using (player.Runtime.Enter())
            {
                button!.Click();
                // No frame runs between the two clicks. Three rounds make six clicks, for one gift
                // of 50 gems.
                button.Click();
            }

            player.Wait(2);
        }

        Assert.Equal(gems + 50, player.Account.Wallet.Gems);
        Assert.Empty(player.Runtime.Get<AccountMailbox>().Claims);
        // After the restart the gems must still be the same, so the sum does not exist in the
        // running client alone.
        player.Restart();
        Assert.Equal(gems + 50, player.Account.Wallet.Gems);
    }

    /// <summary>The game itself contains no page with videos.</summary>
    [Fact]
    public void Videos_have_a_tab_as_soon_as_the_operator_has_a_page_for_them()
    {
        using var player = new PlayerProgram(Accounts, hostsMatches: true);
        player.Runtime.Set<ICorvixWrapper>(new CommunityEdition());
        player.Open<InboxViewController>();
        player.Wait(2);
        Assert.Equal([MailCategory.News, MailCategory.Personal, MailCategory.Community], FindTabs());
        player.GoBack();
        Publish("inbox/videos/en.html", "<html><body><article><h1>How to dodge</h1></article></body></html>");
        player.Open<InboxViewController>();
        player.Until(() => FindTabs().Contains(MailCategory.Videos));

        // Reads the top screen anew at each call, and the cast fails unless that is the inbox.
        MailCategory[] FindTabs() => [.. ((InboxViewController)player.Top!).Tabs.Where(static tab => tab.IsVisible).Select(static tab => tab.Type)];
    }

    [Fact]
    public void A_letter_counts_once_also_after_a_lost_answer_and_from_two_devices()
    {
        using var player = new PlayerProgram(Accounts, hostsMatches: true);
        Change(player, static account =>
        {
            foreach (var id in new[] { "lost", "shared" })
                MailRules.Send(account, id, new RewardList { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 50 } } }, now: 1);
        });
        var gems = player.Account.Wallet.Gems;
        Claim(player, "lost");
        player.LoseLine();
        Claim(player, "lost");
        // Two claims of the same letter must leave one entry in the list. Its 50 gems already
        // count while the entry is still there.
        player.Until(() => player.Runtime.Get<AccountMailbox>().Claims.Count == 1);
        Assert.Equal(gems + 50, player.Account.Wallet.Gems);

        using var elsewhere = player.PlayElsewhere(Accounts);
        Claim(player, "shared");
        Claim(elsewhere, "shared");
        elsewhere.Until(() => elsewhere.Runtime.Get<AccountMailbox>().Claims.Count == 0, player);
        // The sum is 50 for the lost letter and 50 for the shared one. If both devices were paid
        // for the shared letter, it would be 150.
        Assert.Equal(gems + 100, elsewhere.Account.Wallet.Gems);
        elsewhere.Restart();
        Assert.Equal(gems + 100, elsewhere.Account.Wallet.Gems);
    }

    /// <summary>
    /// Starts the claim and does not wait for it, so the caller has to run frames until it is done.
    /// The player's runtime is entered first because two players can live in this process.
    /// </summary>
    private static void Claim(PlayerProgram player, string letter)
    {
        using var _ = player.Runtime.Enter();
        player.Runtime.Get<AccountMailbox>().Claim(letter).Forget();
    }
}
