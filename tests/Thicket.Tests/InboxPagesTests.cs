/*
 * Loads pages of the inbox from the account server's web address into a web view, in English and
 * in Chinese, and checks that each comes without missing pictures and with a heading of its own.
 * The load events fill a list of answers, and Until runs frames until one is there.
 */
using System.Collections.Specialized;
using Engine.Desktop;
using Engine.Ui;
using Game.Screens.Pages;

namespace Thicket.Tests;

public sealed class InboxPagesTests : AccountsTest
{
    [Theory]
    [InlineData("html", "main_template_news")]
    [InlineData("html", "main_template_community")]
    [InlineData("html/first-steps", "main_template_news")]
    public void The_pages_of_the_inbox_come_whole_and_in_each_language(string address, string template)
    {
        Runtime.Current.Set<IPictureDecoder>(new PictureDecoder());
        var view = Runtime.Current.Get<AssetDatabase>().Load<WebView>()!.SceneObject.Instantiate().GetComponent<WebView>()!;
        var answers = new List<bool>();
        view.OnPageLoad += _ => answers.Add(true);
        view.OnPageLoadFail += _ => answers.Add(false);
        var titles = new HashSet<string>();
        foreach (var language in new[] { "en", "zh-CN" })
        {
            // Otherwise the answer for the first language would end the wait for the second one at
            // once.
            answers.Clear();
            view.Load($"{Accounts.WebUrl}/public/vennor-china/{address}", new NameValueCollection { ["template"] = template, ["language"] = language });
            Until(() => answers.Count > 0);
            Assert.Equal((true, 0), (answers[0], CountMissingPictures(view.Page!)));
            // Add returns false for a heading that is already in the set, so a page that shows the
            // same first heading in both languages fails here.
            Assert.True(titles.Add(view.Page!.Cards[0].Blocks.OfType<PageHeading>().First().Text));
        }
    }

    private static int CountMissingPictures(ShownPage page)
    {
        Until(() => page.MissingPictures.IsCompleted);
        return page.MissingPictures.Result;
    }

    private static void Until(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(
        () =>
        {
            Runtime.Current.Frame(1 / 60.0);
            return condition();
        },
        TimeSpan.FromSeconds(60)));
}
