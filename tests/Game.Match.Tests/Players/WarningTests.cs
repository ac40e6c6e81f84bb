using Engine.Ui;
using Game.Match.Tests.Flow;
using Game.Match.Visibility;
using Game.Match.WorldHud;

namespace Game.Match.Tests.Players;

public sealed class WarningTests
{
    [Fact]
    public void Whoever_goes_on_being_seen_while_he_hides_is_warned_once_and_told_once()
    {
        using var match = OpenMatch.Dedicated();
        var ann = match.Announce("ann");
        ann.Side.Run(() =>
        {
            var hud = RectTransform.Create("HUD");
            hud.SceneObject.Tag = GameplayWorldHUD.ObjectTag;
            hud.AddComponent<Canvas>();
            hud.AddComponent<GameplayWorldHUD>();
        });
        ann.Connect();
        match.Wait(2);
        var label = ann.Side.Run(static () => Runtime.Current.Scenes.FindAll<PlayerUIRenderer>().Single(static label => label.GetComponentInParent<Canvas>()!.SortingOrder > 0));
        var signs = new HashSet<Image>();
        Hide(seconds: 2);
        Assert.True(IsExplained());

        Hide(seconds: 3);
        Assert.False(IsExplained());
        Assert.Single(signs);

        match.Wait(2);
        Assert.Empty(FindSigns());
        Assert.Empty(match.Errors);

        // What is known of a sight is forgotten each second, and found out again some frames later.
        void Hide(double seconds)
        {
            for (; seconds > 0; seconds -= 0.1)
            {
                ann.Side.Run(() => ann.Own!.GetComponent<VisibilityController>()!.IsBeingSeenButItShouldNot = VisibilitySpecial.Shark);
                match.Wait(0.1);
                signs.UnionWith(FindSigns());
            }
        }

        IEnumerable<Image> FindSigns() => label.GetComponentsInChildren<Image>().Where(static image => image.Name.StartsWith("Warning", StringComparison.Ordinal));

        bool IsExplained() => label.GetComponentsInChildren<Text>().Any(static text => text.Name == "WarningText");
    }
}
