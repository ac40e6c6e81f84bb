/*
 * Checks on a client when a player is warned that he is seen, and that a dead player sees nobody.
 * Join prepares a client with a HUD, FindOwn picks the label that is sorted in front, and the
 * tests look for images and words below it. Being seen is produced by hand: by setting the value
 * in VisibilityController, by creating the image, or by giving bob's body a Hawk. Values that the
 * client resets each second are set or read repeatedly, as a single look could hit the wrong
 * moment.
 */
using Engine.Ui;
using Game.Match.Players;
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
        var ann = Join(match);
        var label = FindOwn(ann);
        // Collects the signs of all steps, so a warning that vanished and was made again would
        // count as two.
        var signs = new HashSet<Image>();
        Hide(seconds: 2);
        Assert.True(IsExplained());

        Hide(seconds: 3);
        // The words must have gone by now, although the player is still being seen and the sign is
        // the same one.
        Assert.False(IsExplained());
        Assert.Single(signs);

        // Nobody sets the value any more, so the sign has to go by itself.
        match.Wait(2);
        Assert.Empty(FindSigns());

        // The client resets this value each second, and sets it again some frames later.
        void Hide(double seconds)
        {
            for (; seconds > 0; seconds -= 0.1)
            {
                // Set straight on the client, so no opponent is needed. Steps of 0.1 seconds put
                // the value back soon after each reset.
                ann.Side.Run(() => ann.Own!.GetComponent<VisibilityController>()!.IsBeingSeenButItShouldNot = VisibilitySpecial.Shark);
                match.Wait(0.1);
                signs.UnionWith(FindSigns());
            }
        }

        // Found afresh each time the result is read. The words have names that begin alike, but
        // are of type Text and not Image.
        IEnumerable<Image> FindSigns() => label.GetComponentsInChildren<Image>().Where(static image => image.Name.StartsWith("Warning", StringComparison.Ordinal));

        bool IsExplained() => FindWords(label).Any();
    }

    [Fact]
    public void Whoever_watches_somebody_else_is_not_told_that_he_is_seen()
    {
        using var match = OpenMatch.Dedicated();
        var ann = Join(match);
        var bob = match.Join("bob");
        // Makes bob the player whom ann's client follows. This has to come before FindOwn, which
        // would otherwise find ann's own label.
        ann.Side.Run(() => Runtime.Current.Get<MainPlayerHolder>().SetupAnyPlayer(ann.Side.Find(bob.Own!).SceneObject));
        match.Wait(0.5);
        var label = FindOwn(ann);
        // The sign is created directly, so the missing words cannot be due to a warning that never
        // came.
        ann.Side.Run(() => label.CreateWarningImage(WarningImageType.SHARK_DANGER));
        Assert.Empty(FindWords(label));
    }

    [Fact]
    public void The_dead_see_nobody()
    {
        using var match = OpenMatch.Dedicated();
        var ann = Join(match);
        var bob = match.Join("bob");
        // Added in ann's client alone, to her copy of bob.
        ann.Side.Run(() => ann.Side.Find(bob.Own!).SceneObject.AddComponent<Hawk>());
        match.Wait(1.5);
        // Shows that the Hawk works while bob lives; without this, its absence after his death
        // would prove nothing.
        Assert.Contains(VisibilitySpecial.Eagle, Look());

        match.Kill([match.ServerSide.Find(bob.Own!).SceneObject]);
        match.Wait(1.5);
        Assert.DoesNotContain(VisibilitySpecial.Eagle, Look());

        // The client resets this value each second, so it must be read several times.
        List<VisibilitySpecial> Look()
        {
            var seen = new List<VisibilitySpecial>();
            for (var i = 0; i < 10; i++)
            {
                // Ten looks, 0.1 seconds apart, cover one full second and thus one whole period
                // between resets.
                match.Wait(0.1);
                seen.Add(ann.Own!.GetComponent<VisibilityController>()!.IsBeingSeenButItShouldNot);
            }

            return seen;
        }
    }

    private static Visitor Join(OpenMatch match)
    {
        var ann = match.Announce("ann");
        ann.Side.Run(() =>
        {
            // The HUD is built between Announce and Connect, so it is in place before the player
            // enters the match.
            var hud = RectTransform.Create("HUD");
            hud.SceneObject.Tag = GameplayWorldHUD.ObjectTag;
            hud.AddComponent<Canvas>();
            hud.AddComponent<GameplayWorldHUD>();
        });
        ann.Connect();
        match.Wait(2);
        return ann;
    }

    /// <summary>The label above the animal that the player plays or watches.</summary>
    private static PlayerUIRenderer FindOwn(Visitor player) =>
        player.Side.Run(static () => Runtime.Current.Scenes.FindAll<PlayerUIRenderer>().Single(static label => label.GetComponent<Canvas>()!.SortingOrder > 0));

    private static IEnumerable<Text> FindWords(PlayerUIRenderer label) => label.GetComponentsInChildren<Text>().Where(static text => text.Name == "WarningText");

    /// <summary>A visibility checker that sees all players, as an eagle does.</summary>
    private sealed class Hawk : VisibilityChecker
    {
        /// <summary>
        /// Reports nothing in this direction, so the Eagle that the test looks for comes from
        /// CanSee.
        /// </summary>
        public override VisibilityStatus? IsSeenBy(VisibilityController other, out VisibilitySpecial special)
        {
            special = VisibilitySpecial.None;
            return null;
        }

        public override VisibilityStatus? CanSee(VisibilityController other, out VisibilitySpecial special)
        {
            special = VisibilitySpecial.Eagle;
            return VisibilityStatus.Visible;
        }
    }
}
