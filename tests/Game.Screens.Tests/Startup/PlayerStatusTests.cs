/*
 * Checks that the report of a session start lists the lion, of which only a skin was earned,
 * beside the cat that was earned itself.
 */
using Game.Account.Characters;
using Game.Platform.Reporting;
using Game.Platform.Tests.RemoteSettings;
using Game.Screens.Startup;

namespace Game.Screens.Tests.Startup;

public sealed class PlayerStatusTests : ScreenTest
{
    [Fact]
    public void A_skin_that_waits_for_its_animal_counts_as_owned()
    {
        var reports = new RecordedAnalytics();
        Runtime.Get<GameAnalytics>().AddLogger(reports);
        CharacterRules.Earn(Account, "cat", 1);
        CharacterRules.EarnSkin(Account, "lion", 1);
        Runtime.Get<SessionReports>().StartSession(isRecovered: false);
        // Single also fails if the start of the session reports more than one event.
        Assert.Contains(" 0:cat|1:lion ", Assert.Single(reports.Events), StringComparison.Ordinal);
    }
}
