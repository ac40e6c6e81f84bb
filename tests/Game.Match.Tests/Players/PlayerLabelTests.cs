/*
 * Tests the labels that stand above players: their name, health bar, warnings and damage numbers.
 * All but the first test call Gather, which sets up a camera, a HUD and a crowd of four closely
 * placed labels, with the local player's own label at index 0. Tests of the layout then run frames
 * so that the labels can settle, and compare rectangles from AreaOf, which in turn asks IsRead
 * whether the name counts as shown. The other tests check what holds directly after a call,
 * without running a frame.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;
using Engine.Ui;
using Game.Match.Players;
using Game.Match.Visibility;
using Game.Match.WorldHud;
using Game.Testing;

namespace Game.Match.Tests.Players;

public sealed class PlayerLabelTests : RuntimeTest
{
    /// <summary>
    /// Markup in a name must stay plain text. The first name has 11 characters and the second 26,
    /// so each is measured against as many X's. Were the tags obeyed, the size would change the
    /// height, and 26 characters would shrink to the width of one, far below half.
    /// </summary>
    [Theory]
    [InlineData("<size=999>X")]
    [InlineData("<color=#00000000>X</color>")]
    public void A_name_is_shown_as_it_is_written(string name)
    {
        ContentTypes.Include(typeof(PlayerUIRenderer).Assembly);
        var label = Runtime.Get<AssetDatabase>().Load<SceneObject>("PlayerUI")!.Instantiate();
        var (plain, shown) = (Measure(new string('X', name.Length)), Measure(name));
        Assert.Equal(plain.Height, shown.Height);
        Assert.InRange(shown.Width, plain.Width / 2, plain.Width * 2);

        (float Width, float Height) Measure(string value)
        {
            label.GetComponent<PlayerUIRenderer>()!.SetPlayerName(value);
            // Single also proves that the label holds the name unchanged, in exactly one text.
            var text = label.GetComponentsInChildren<Text>().Single(text => text.Value == value);
            return (text.PreferredWidth, text.PreferredHeight);
        }
    }

    [Fact]
    public void What_stands_above_the_animals_of_a_crowd_does_not_lie_over_each_other()
    {
        var (own, crowd) = Gather();
        var place = own.Transform.LocalPosition;
        Frames(60);
        // The others have to make way: the own label stays where it was before the crowd was
        // sorted out.
        Assert.Equal(place, own.Transform.LocalPosition);
        Assert.Equal(["Further"], crowd.Where(IsRead).Select(static label => label.Name));
        // TakeWhile stops at the label itself, so each pair is compared once: 0 + 1 + 2 + 3 = 6
        // pairs for four labels.
        foreach (var (one, other) in crowd.SelectMany(one => crowd.TakeWhile(other => other != one), static (one, other) => (one, other)))
            Assert.False(AreaOf(one).Overlaps(AreaOf(other)), $"{one.Name} lies over {other.Name}");

        // Without overlaps, each label stands in its usual place.
        foreach (var label in crowd)
            label.SetWorldToScreenPosition(new Vector3(0, 6 - 4 * crowd.IndexOf(label), 0));

        Frames(200);
        var places = crowd.Select(static label => label.Transform.LocalPosition.Y).ToArray();
        Assert.All(crowd, static label => Assert.True(IsRead(label)));
        // The world heights 6, 2, -2 and -6 lie 4 apart at the same depth, so the steps on screen
        // must be equal too, give or take 1. A label that was still pushed aside would break the
        // row.
        Assert.All(places.Zip(places[1..]), pair => Assert.Equal(places[0] - places[1], pair.First - pair.Second, 1f));
    }

    /// <summary>While two players run side by side, now one and now the other is nearer to the camera.</summary>
    [Fact]
    public void It_does_not_tremble_when_they_move()
    {
        var (own, crowd) = Gather();
        Frames(60);
        // Sums up the distance covered, not the net shift, because a label that jumps up and back
        // again ends where it began. That is why the heights are stored anew after each frame.
        var (before, way) = (crowd.ConvertAll(static label => label.Transform.LocalPosition.Y), 0f);
        for (var i = 0; i < 120; i++)
        {
            // Only X sways, by at most 0.05 and in a different phase for each label, while the own
            // one stands still. Any change in height therefore comes from the layout.
            foreach (var label in crowd)
                label.SetWorldToScreenPosition(PlaceOf(crowd.IndexOf(label)) + new Vector3(label == own ? 0 : 0.05f * MathF.Sin(i * 0.5f + crowd.IndexOf(label)), 0, 0));

            Frames(1);
            way += crowd.Select((label, index) => MathF.Abs(label.Transform.LocalPosition.Y - before[index])).Sum();
            before = crowd.ConvertAll(static label => label.Transform.LocalPosition.Y);
        }

        // Spread over 4 labels and 120 frames, 20 allows about 0.04 per label and frame.
        Assert.InRange(way, 0, 20);
    }

    [Fact]
    public void A_roof_covers_the_name_of_who_is_helped_up_under_it()
    {
        Gather();
        var player = PlayerRenderer.Attach(new SceneObject("Player"), Runtime.Get<AssetDatabase>().Load<Model>("Owl")!);
        // Takes the label that Attach has just added, which relies on FindAll listing it after the
        // four of the crowd.
        var label = Runtime.Scenes.FindAll<PlayerUIRenderer>().Last();
        player.Label.SetUnderRoof(true);
        // Asking for the label to be visible must not overrule the roof, yet the request is
        // remembered: below, leaving the roof is enough to show it.
        player.Label.SetPlayerUIVisible(true);
        Assert.False(label.SceneObject.ActiveSelf);

        player.Label.SetUnderRoof(false);
        Assert.True(label.SceneObject.ActiveSelf);
    }

    /// <summary>Players who come into sight get the labels of others who have left.</summary>
    [Fact]
    public void The_next_player_has_a_bar_in_the_usual_colour()
    {
        Gather();
        var player = PlayerRenderer.Attach(new SceneObject("Player"), Runtime.Get<AssetDatabase>().Load<Model>("Owl")!);
        var usual = player.Label.GetPlayerSkillCooldownColor();
        player.Label.SetPlayerSkillCooldownColor(new Color(1, 0, 0));
        player.ResetState();
        Assert.Equal(usual, player.Label.GetPlayerSkillCooldownColor());
    }

    [Fact]
    public void The_first_hit_on_somebody_who_hides_has_its_number()
    {
        Gather();
        var player = PlayerRenderer.Attach(new SceneObject("Player"), Runtime.Get<AssetDatabase>().Load<Model>("Owl")!);
        var label = Runtime.Scenes.FindAll<PlayerUIRenderer>().Last();
        player.SetOpacity(0, force: true);
        // The hit comes while the label is fully transparent. It must not reveal the label, but
        // its number has to be there as soon as the opacity returns, with no frame in between.
        player.Label.ShowDamage(1234);
        Assert.Equal(0, label.GetComponent<CanvasGroup>()!.Alpha);

        player.SetOpacity(1, force: true);
        Assert.Contains("1,234", label.GetComponentsInChildren<Text>().Select(static text => text.Value));
        Assert.Equal(1, label.GetComponent<CanvasGroup>()!.Alpha);
    }

    [Fact]
    public void A_warning_says_what_it_means_until_that_was_read()
    {
        var (own, _) = Gather();
        // The rounds last 30, 300 and 300 frames. Half a second is too short to count as read, so
        // the second round explains again; after its five seconds the third does not. Each round
        // looks for the text before waiting, and the 300 frames after the removal separate it from
        // the next.
        Assert.Equal([true, true, false], new[] { 0.5f, 5, 5 }.Select(seconds =>
        {
            own.CreateWarningImage(WarningImageType.CHAMELEON_EYE);
            var isExplained = own.GetComponentsInChildren<Text>().Any(static text => text.Name == "WarningText");
            Frames((int)(60 * seconds));
            own.RemoveWarningImage(WarningImageType.ALL);
            Frames(300);
            return isExplained;
        }));
    }

    [Fact]
    public void A_warning_is_read_in_place_of_the_name_and_nobody_covers_it()
    {
        var (own, crowd) = Gather();
        own.CreateWarningImage(WarningImageType.SHARK_DANGER);
        Frames(60);
        Assert.False(IsRead(own));
        var warning = own.GetComponentsInChildren<Text>().Single(static text => text.Name == "WarningText");
        Assert.Equal("seen_by_shark", warning.Key);
        var line = (RectTransform)warning.Transform.Parent!;
        // A strip 100 wide around the middle of the own label, as high as the line that holds the
        // warning. As the own name is faded here, AreaOf(own) covers just the bar.
        var area = new Rect(own.Transform.LocalPosition.X - 50, own.Transform.LocalPosition.Y + line.LocalPosition.Y + line.Rect.Y, 100, line.Rect.Height);
        Assert.False(AreaOf(own).Overlaps(area));
        Assert.All(crowd[1..], other => Assert.False(AreaOf(other).Overlaps(area), other.Name));
    }

    [Fact]
    public void Whoever_fights_in_a_bush_still_reads_how_he_is()
    {
        var (own, crowd) = Gather();
        foreach (var label in crowd)
            label.SetOpacity(0.3f);

        Assert.All(crowd, label => Assert.Equal(label == own, label.GetComponent<CanvasGroup>()!.Alpha > 0.8f));
        // The own label resists fading at 0.3, but an opacity of exactly 0 still hides it.
        own.SetOpacity(0);
        Assert.Equal(0, own.GetComponent<CanvasGroup>()!.Alpha);
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(1)]
    public void The_number_of_a_blow_does_not_lie_over_the_players_health(int side)
    {
        var (own, crowd) = Gather();
        var other = crowd[1];
        other.SetWorldToScreenPosition(new Vector3(side, 0, 0));
        Frames(60);
        other.ShowDamage(1234);
        var number = other.GetComponentsInChildren<Text>().Single(static text => text.Value == "1,234");
        var middle = other.Transform.LocalPosition.X + number.Transform.LocalPosition.X;
        // Compares the number's near edge with the edge of the own area. A number 40 wide whose
        // middle is 100 away begins at 80, so half the own width must be less than that.
        Assert.True(MathF.Abs(middle - own.Transform.LocalPosition.X) - number.PreferredWidth / 2 > AreaOf(own).Width / 2);
    }

    [Fact]
    public void The_bar_has_room_for_a_shield_also_after_a_heal()
    {
        var (own, crowd) = Gather();
        // Health and shield add up to 4000 at first and to 5000 after the heal, more than the
        // maximum of 4000. The bar that got there in two gradual steps must at once be as long as
        // the one set directly.
        own.SetHealth(3000, 4000, 4000, shield: 1000, atOnce: false);
        own.SetHealth(4000, 4000, 4000, shield: 1000, atOnce: false);
        crowd[1].SetHealth(4000, 4000, 4000, shield: 1000, atOnce: true);
        Assert.Equal(crowd[1].GetComponentInChildren<HealthBar>()!.Length, own.GetComponentInChildren<HealthBar>()!.Length);
    }

    /// <summary>
    /// Neighbours are 0.25 apart and alternate between heights 0 and 0.3, close enough for their
    /// labels to collide.
    /// </summary>
    private static Vector3 PlaceOf(int index) => new(0.25f * index, index % 2 * 0.3f, 0);

    /// <summary>
    /// The labels are given their places last, and no frame follows, so a caller that depends on
    /// the layout has to run Frames itself.
    /// </summary>
    private (PlayerUIRenderer Own, List<PlayerUIRenderer> Crowd) Gather()
    {
        ContentTypes.Include(typeof(PlayerUIRenderer).Assembly);
        var camera = new SceneObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -20);
        var hud = RectTransform.Create("HUD");
        hud.SceneObject.Tag = GameplayWorldHUD.ObjectTag;
        hud.AddComponent<Canvas>();
        hud.AddComponent<GameplayWorldHUD>();
        List<PlayerUIRenderer> crowd = [Add("Own", isOwn: true), Add("Near"), Add("Nearby"), Add("Further")];
        Frames(1);
        for (var i = 0; i < crowd.Count; i++)
            crowd[i].SetWorldToScreenPosition(PlaceOf(i));

        return (crowd[0], crowd);

        PlayerUIRenderer Add(string name, bool isOwn = false)
        {
            var label = Runtime.Get<AssetDatabase>().Load<SceneObject>("PlayerUI")!.Instantiate().GetComponent<PlayerUIRenderer>()!;
            label.Name = name;
            label.SetPlayerName(name);
            label.RefreshBarSize(level: 1, maxHealth: 4000, localPlayerLevel: 1);
            label.SetPlayerColors(new PlayerSide(IsHolder: isOwn, IsSameTeam: isOwn, IsHolderChild: false, IsGuard: false, IsBot: !isOwn, IsMinion: false));
            return label;
        }
    }

    /// <summary>
    /// Goes by the alpha of the name's colour, so a name that is still fading counts as not read.
    /// </summary>
    private static bool IsRead(PlayerUIRenderer label) => NameOf(label).Color.A > 0.9f;

    private static Text NameOf(PlayerUIRenderer label) => label.GetComponentsInChildren<Text>().First(static text => text.Name == "name");

    /// <summary>The area from the bottom of the health bar to its top, or to the top of the name if it is shown.</summary>
    private static Rect AreaOf(PlayerUIRenderer label)
    {
        var (name, bar) = (NameOf(label), label.GetComponentInChildren<HealthBar>()!.RectTransform);
        var foot = label.Transform.LocalPosition.Y + bar.Parent!.LocalPosition.Y + bar.LocalPosition.Y + bar.Rect.Y;
        // With the foot at 100 and a bar 10 high, the area ends at 110. If the name is read, has
        // its centre at 120 and a font size of 20, it ends at 130. Local positions are added up
        // without regard to scale.
        var top = IsRead(label) ? label.Transform.LocalPosition.Y + name.Transform.LocalPosition.Y + name.RectTransform.Rect.Center.Y + name.FontSize / 2 : foot + bar.Rect.Height;
        var width = MathF.Max(bar.Rect.Width, IsRead(label) ? name.PreferredWidth : 0);
        return new Rect(label.Transform.LocalPosition.X - width / 2, foot, width, top - foot);
    }
}
