/*
 * Drives one droppable on a hosting server and reads from its renderer what a player would see:
 * model, rarity light, ring, deny sign, title and advice. The constructor spawns a fox, lays a
 * rare bow at the origin and lets three ticks pass. Tests then change the bow through Put, move it
 * instead of the fox, advance the ticks and inspect the renderer. Changes to the world go through
 * the server's Run, and ticks pass outside it. The last test leaves this world alone and compares
 * a dedicated server with a guest.
 */
using System.Numerics;
using Engine.Physics;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Visibility;
using Game.Match.WorldHud;
using Game.Platform.Preferences;

namespace Game.Match.Tests.Drops;

/// <summary>How the weapons in the arena look to a player.</summary>
public sealed class PickUpLookTests : IDisposable
{
    private readonly MatchWorld _world = new(clients: 0, host: true);
    private readonly GameInventoryController _player;
    private readonly DroppableController _droppable;
    private readonly DroppableRendererController _shown;

    public PickUpLookTests()
    {
        _world.Register("DroppableController");
        _world.Register("FoxController");
        _player = _world.SpawnPlayer<GameInventoryController>("FoxController", _world.Server);
        // The factory with its render pool and the holder of the main player are in place before
        // Lay adds a renderer, which judges the weapon from the view of the player in that holder.
        _droppable = _world.Server.Run(() =>
        {
            var factory = new SceneObjectFactory(_world.Server.Bundle, GameCore.Config);
            factory.LoadRenderObjectPool(new GamePoolConfig());
            var inventory = new GameInventoryHolder() { Behaviour = _player };
            Runtime.Current.Set(factory);
            Runtime.Current.Set(new MainPlayerHolder(new GameInputHolder(), inventory, new GameMovementHolder()));
            return Lay("Bow", SkillRarity.Rare);
        });
        _shown = _droppable.GetComponent<DroppableRendererController>()!;
        _world.Ticks(3);
    }

    [Fact]
    public void Another_rarity_keeps_the_model_and_another_weapon_does_not()
    {
        var bow = _shown.Renderer!;
        // The light belongs to the rarity and the renderer to the weapon, which is why the next
        // step replaces the first and keeps the second.
        Assert.True(bow.RarityEffectObj is { ActiveSelf: true, Name: var light } && light.StartsWith("RareEffect"));

        Put("Bow", SkillRarity.Epic);
        Assert.Same(bow, _shown.Renderer);
        Assert.StartsWith("EpicEffect", bow.RarityEffectObj!.Name);

        Put("Spear", SkillRarity.Epic);
        Assert.NotSame(bow, _shown.Renderer);
        // The replaced renderer is switched off but stays alive, so the variable can still be
        // compared when a bow comes back.
        Assert.False(bow.SceneObject.ActiveSelf);

        // The first bow's renderer waits in its pool for the next bow.
        Put("Bow", SkillRarity.Uncommon);
        Assert.Same(bow, _shown.Renderer);
    }

    [Fact]
    public void The_ring_shows_while_the_player_can_take_it()
    {
        Assert.True(_shown.Renderer!.CircleCollectRenderer.SceneObject.ActiveSelf);

        // Foxes cannot use guns. The player is told so after a moment.
        Put("Gun", SkillRarity.Epic);
        // With the two ticks inside Put, seven have passed: enough to hide the ring, too few for
        // the deny sign.
        _world.Ticks(5);
        Assert.False(_shown.Renderer!.CircleCollectRenderer.SceneObject.ActiveSelf);
        Assert.False(_shown.Renderer.DenyRenderer.SceneObject.ActiveSelf);

        _world.Ticks(GameConstants.TicksToShowDenyIcon);
        Assert.True(_shown.Renderer.DenyRenderer.SceneObject.ActiveSelf);

        // The sign stands to the left of the text, and does not cover the title.
        var words = _shown.Renderer.GetComponentInChildren<TextMesh>()!;
        // Both positions are converted to picture coordinates, because left and right are meant as
        // the viewer sees them and not along a world axis.
        var sign = _shown.Renderer.FindInPicture(_shown.Renderer.DenyRenderer.Transform.Position).X;
        // The text's left edge is its centre minus half its width. With the centre at 1 and a
        // width of 3 the edge is at -0.5, so the sign may stand at -0.7 at most. The margin of 0.2
        // applies at the title's left border too.
        Assert.InRange(sign, _shown.Renderer.GetTitleArea().X + 0.2f, _shown.Renderer.FindInPicture(words.Transform.Position).X - words.LocalBounds.Size.X / 2 - 0.2f);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void Its_title_neither_shines_through_the_controls_nor_hides_an_opponent(bool isCovered, bool hidesSomebody)
    {
        _world.Server.Run(() =>
        {
            new SceneObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
            // The same large rectangle serves as a covered area in one case and as an opponent's
            // in another. The third case sets neither and proves that the title would otherwise be
            // there.
            var picture = new Rect(-10, -10, 20, 20);
            Runtime.Current.Get<PictureCover>().Set(isCovered ? [picture] : []);
            if (hidesSomebody)
                Runtime.Current.Get<PictureCover>().Opponents.Add(picture);

            _droppable.Transform.Position = new Vector3(3, 0, 0);
        });
        _world.Ticks(5);
        Assert.Equal(!isCovered && !hidesSomebody, _shown.Renderer!.GetComponentInChildren<TextMesh>().Exists());
    }

    [Theory]
    [InlineData("Bow", 4, false, true)]
    [InlineData("Bow", 4, true, false)]
    [InlineData("Bow", 9, false, false)]
    [InlineData("Gun", 4, false, false)]
    public void Trees_but_no_roofs_let_a_fox_see_what_it_could_take_nearby(string weapon, float distance, bool isRoof, bool isSeen)
    {
        var crown = _world.Server.Run(() =>
        {
            // The camera stands above the fox, and the walker is marked as the own one, so the
            // foliage is judged from this player's view.
            new SceneObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>().Transform.Position = new Vector3(0, 15, 0);
            _player.AddComponent<FoliageWalker>().IsOwn = true;
            _droppable.Transform.Position = new Vector3(distance, 0, 0);

            var house = new SceneObject("House");
            // With this component on its parent, the same crown counts as part of a building and
            // has to stay opaque, even over a bow the fox could take.
            if (isRoof)
                house.AddComponent<BuildingController>();

            var tree = new SceneObject("Tree", house);
            // At a distance of 4 the tree stands at 3.2, between the fox and the weapon but close
            // to the weapon.
            tree.Transform.Position = new Vector3(0.8f * distance, 0, 0);
            var crown = tree.AddComponent<MeshRenderer>();
            tree.AddComponent<Canopy>();
            return crown;
        });
        Put(weapon, SkillRarity.Epic);
        // The crown's opacity is read after twenty ticks, which leaves time for a gradual change.
        _world.Ticks(20);
        var look = new MaterialPropertyBlock();
        crown.GetPropertyBlock(look);
        // A crown without an opacity value of its own is drawn as usual and counts as not seen
        // through. Nine units are too far, and a gun is nothing a fox could take.
        Assert.Equal(isSeen, look.TryGetVector(ShaderProperty.Opacity, out var opacity) && opacity.X < 0.5f);
    }

    /// <summary>The player has a rare bow, and no room for another medkit.</summary>
    [Theory]
    [InlineData("Bow", SkillRarity.Uncommon, false)]
    [InlineData("Bow", SkillRarity.Rare, false)]
    [InlineData("Bow", SkillRarity.Epic, true)]
    [InlineData("Medkit", SkillRarity.None, false)]
    public void Only_what_is_of_use_to_the_player_has_a_title(string skill, SkillRarity rarity, bool hasTitle)
    {
        _world.Server.Run(() =>
        {
            // The rare bow makes another rare one as useless as an uncommon one, so of the bows
            // just the epic earns a title. The two medkits use up the room for a third. Each call
            // must succeed, or the cases would start from a different inventory.
            Assert.True(_player.AddSkill(New("Bow", SkillRarity.Rare), out _));
            Assert.True(_player.AddSkill(New("Medkit", SkillRarity.None), out _));
            Assert.True(_player.AddSkill(New("Medkit", SkillRarity.None), out _));
        });
        _world.Ticks(2);
        _world.Server.Run(() => _droppable.Transform.Position = new Vector3(3, 0, 0));
        Put(skill, rarity);
        _world.Ticks(5);
        Assert.Equal(hasTitle, _shown.Renderer!.GetComponentInChildren<TextMesh>().Exists());
    }

    [Theory]
    [InlineData("Bow", true)]
    [InlineData("Gun", false)]
    public void What_a_fox_cannot_use_lies_flat_without_a_light_and_is_hardly_there_until_it_is_refused(string weapon, bool isInviting)
    {
        Put(weapon, SkillRarity.Epic);
        _world.Ticks(2);
        // The ring and other marks on the ground are left out, and the tallest remaining mesh is
        // taken as the weapon. Its height tells whether it stands up, with 0.5 as the border.
        var model = _shown.Renderer!.GetComponentsInChildren<MeshRenderer>(includeInactive: false).Where(static part => part is not GroundMark).MaxBy(static part => part.Bounds.Size.Y)!;
        Assert.Equal(isInviting, model.Bounds.Size.Y > 0.5f);
        Assert.Equal(isInviting, IsWhole());
        Assert.Equal(isInviting, _shown.Renderer.RarityEffectObj!.ActiveSelf);

        // While its text explains why the fox cannot take it, the weapon itself is fully visible.
        _world.Ticks(GameConstants.TicksToShowDenyIcon + 2);
        Assert.True(IsWhole());

        // A part without an opacity override is drawn fully, so a missing value counts as whole
        // just like an exact 1. A fade that stops slightly below 1 does not.
        bool IsWhole()
        {
            var look = new MaterialPropertyBlock();
            model.GetPropertyBlock(look);
            return !look.TryGetVector(ShaderProperty.Opacity, out var opacity) || opacity.X == 1;
        }
    }

    [Fact]
    public void A_lost_weapon_is_small_until_it_flies()
    {
        _world.Server.Run(() => _shown.OnPlayerDrop(new Vector3(2, 0, 0), Vector3.Zero));
        var sizes = new List<float>();
        // The size is sampled per frame and not per tick, so that a jump between two ticks would
        // be noticed.
        for (var frames = 0; frames < 60; frames++)
        {
            _world.Frame();
            sizes.Add(_shown.Renderer!.Transform.LocalScale.X);
        }

        // A list equal to its sorted copy never decreases, so the weapon does not shrink on its
        // way, and it must end at exactly its full size.
        Assert.Equal(sizes.Order(), sizes);
        Assert.Equal(1, sizes[^1]);
    }

    [Fact]
    public void Where_several_things_lie_only_the_nearest_says_why_the_player_does_not_get_it()
    {
        Put("Gun", SkillRarity.Epic);
        var nearest = _world.Server.Run(() =>
        {
            // The gun lies 0.6 from the origin and the boomerang 0.2. Both are refused to the fox,
            // so distance alone decides which of them explains itself.
            _droppable.Transform.Position = new Vector3(0.6f, 0, 0);
            var made = Lay("Boomerang", SkillRarity.Epic);
            made.Transform.Position = new Vector3(0, 0, 0.2f);
            return made.GetComponent<DroppableRendererController>()!;
        });
        _world.Ticks(GameConstants.TicksToShowDenyIcon + 5);
        Assert.Equal((true, false), (nearest.Renderer!.DenyRenderer.IsShown, _shown.Renderer!.DenyRenderer.IsShown));
        Assert.Equal((true, false), (nearest.Renderer.IsMeant, _shown.Renderer.IsMeant));
    }

    [Theory]
    [InlineData(SkillRarity.Legendary, 10, false)]
    [InlineData(SkillRarity.Legendary, 9, true)]
    [InlineData(SkillRarity.Unique, 10, true)]
    public void What_takes_longer_than_usual_says_so_and_to_newcomers_everything(SkillRarity rarity, int matchesPlayed, bool isNews)
    {
        // The border for newcomers lies between 9 and 10 matches. A legendary bow shows its plain
        // title from 10 on, while a unique one carries extra text even then.
        _world.Server.Run(() => PlayerPreferences.NumberOfMatchesPlayed = matchesPlayed);
        Put("Bow", rarity);
        _world.Ticks(5);
        var shown = _shown.Renderer!;
        Assert.Equal(!isNews, shown.GetComponentInChildren<TextMesh>()!.Text == shown.Title);
    }

    [Fact]
    public void Whoever_goes_on_before_he_has_it_reads_that_he_has_to_stay_but_not_for_ever()
    {
        // Twenty matches are beyond the newcomers' border, so the text starts as the plain title
        // and a later change can come from the hint alone.
        _world.Server.Run(() => PlayerPreferences.NumberOfMatchesPlayed = 20);
        // The hint is given for the first two departures and withheld at the third, so the rounds
        // depend on each other and must run in this order.
        foreach (var isTold in new[] { true, true, false })
        {
            // After a change of the rarity, the droppable counts as a new thing.
            Put("Bow", SkillRarity.Epic);
            Put("Bow", SkillRarity.Rare);
            _world.Server.Run(() => _droppable.Transform.Position = default);
            _world.Ticks(5);
            Assert.Equal(_shown.Renderer!.Title, ReadTitle());

            // The hint appears while the player runs away from the weapon, and soon disappears.
            _world.Server.Run(() => _droppable.Transform.Position = new Vector3(8, 0, 0));
            _world.Ticks(5);
            // At a distance of 8 the title itself is gone. Without the hint there is no text at
            // all, hence null in the third round.
            Assert.Equal(isTold ? "pick_up_stay" : null, ReadTitle());
            _world.Ticks(3 * GameConstants.TicksPerSecond);
            Assert.Null(ReadTitle());
        }

        string? ReadTitle() => _shown.Renderer!.GetComponentInChildren<TextMesh>()?.Text;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_whoever_leaves_behind_what_he_stood_on_is_told_to_stay_and_not_who_was_slower_than_others(bool isTaken)
    {
        _world.Server.Run(() =>
        {
            PlayerPreferences.NumberOfMatchesPlayed = 20;
            // At 0.2 this bow is nearer than the other two at 0.5, so it is the one the player
            // counts as standing on.
            _droppable.Transform.Position = new Vector3(0.2f, 0, 0);
        });
        var others = _world.Server.Run(() => new[] { Lay("Bomb", SkillRarity.Epic), Lay("Spear", SkillRarity.Epic) });
        _world.Server.Run(() => Array.ForEach(others, static other => other.Transform.Position = new Vector3(0, 0, 0.5f)));
        var rival = _world.Server.Run(() => _world.Server.Instantiate("FoxController", new Vector3(9, 0, 0)).GetComponent<GameInventoryController>()!);
        _world.Ticks(15);
        // The renderers are collected before the others are taken or moved, so the final check
        // asks the same objects in both cases.
        var titles = Array.ConvertAll(others, static other => other.GetComponentInChildren<DroppableRenderer>()!);
        // The rings prove that the player could have had these weapons too. Otherwise the missing
        // advice at the end would say nothing.
        Assert.All(titles, static title => Assert.True(title.CircleCollectRenderer.SceneObject.ActiveSelf));

        _world.Server.Run(() =>
        {
            foreach (var other in others)
            {
                // The others vanish either into the rival's inventory or out of reach, both
                // without the player leaving them. Neither may count as walking away.
                if (isTaken)
                    Assert.True(other.AddInstantlyToInventory(rival.GetComponent<Collider>()!, rival, out _));
                else
                    other.Transform.Position = new Vector3(3, 0, 0);
            }
        });
        _world.Ticks(2);
        _world.Server.Run(() => _droppable.Transform.Position = new Vector3(3, 0, 0));
        _world.Ticks(2);
        Assert.Equal("pick_up_stay", _shown.Renderer!.GetComponentInChildren<TextMesh>()!.Text);
        Assert.All(titles, static title => Assert.Null(title.Advice));
    }

    [Fact]
    public void Whoever_dies_on_it_is_not_told_to_stay()
    {
        _world.Server.Run(static () => PlayerPreferences.NumberOfMatchesPlayed = 20);
        _world.Ticks(5);
        _world.Server.Run(() =>
        {
            // The damage far exceeds any plausible health and ignores invincibility, so the fox
            // surely dies while it still stands on the bow.
            _player.GetComponent<HealthController>()!.TakeDamage(100_000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);

            // A player who waits for the respawn collides with nothing.
            _player.SceneObject.Layer = Runtime.Current.Get<LayerNames>().Find("NoCollision");
        });
        _world.Ticks(5);
        Assert.Null(_shown.Renderer!.Advice);
    }

    [Theory]
    [InlineData("Gun", SkillRarity.Epic)]
    [InlineData("Bow", SkillRarity.Unique)]
    public void Whoever_only_watches_is_not_told_what_to_do(string weapon, SkillRarity rarity)
    {
        _world.Server.Run(() =>
        {
            var watched = _world.Server.Instantiate("FoxController", new Vector3(9, 0, 0));
            _world.Server.NetworkServer.Spawn(watched);
            _droppable.Transform.Position = watched.Transform.Position;
            // Here the holder points to a fox that this player does not control, and the weapon
            // lies at that fox's feet. The ring still follows what the watched fox can use.
            Runtime.Current.Get<MainPlayerHolder>().InventoryHolder.Behaviour = watched.GetComponent<GameInventoryController>()!;
        });
        Put(weapon, rarity);
        // The wait exceeds the deny delay, so a sign that is merely late cannot pass for one that
        // is withheld.
        _world.Ticks(GameConstants.TicksToShowDenyIcon + 5);
        var shown = _shown.Renderer!;
        Assert.Equal(weapon == "Bow", shown.CircleCollectRenderer.SceneObject.ActiveSelf);
        Assert.False(shown.DenyRenderer.IsShown);
        // A unique bow would give its extra text to someone who plays. A watcher gets the bare
        // title, which is looked for among inactive objects too.
        Assert.Equal(shown.Title, shown.GetComponentInChildren<TextMesh>(includeInactive: true)!.Text);
    }

    [Fact]
    public void Whoever_swaps_for_something_worse_reads_how_long_he_has_to_stay()
    {
        // With an epic bow in hand the rare one is of no use and would have no title, so the text
        // below can come from the requested exchange alone.
        _world.Server.Run(() => Assert.True(_player.AddSkill(New("Bow", SkillRarity.Epic), out _)));
        Put("Bow", SkillRarity.Rare);
        _world.Ticks(5);
        _world.Server.Run(() => _player.ForceInventoryExchange(InventorySlotType.FirstWeapon));
        _world.Ticks(8);
        Assert.Equal("pick_up_stay", _shown.Renderer!.GetComponentInChildren<TextMesh>()!.Text);
    }

    [Fact]
    public void Whoever_has_taken_it_is_not_asked_to_exchange_it_for_itself()
    {
        // About twenty ticks on the bow are far fewer than the 109 that PickUpWorld counts for a
        // pickup, so the fox does not have it yet and the instant pickup below can succeed.
        _world.Ticks(20);
        _world.Server.Run(() => Assert.True(_droppable.AddInstantlyToInventory(_player.GetComponent<Collider>()!, _player, out _)));
        _world.Ticks(2);
        // The fox still stands where the bow lay and now carries that same bow, so a stale contact
        // would offer an exchange here.
        Assert.False(_player.InventoryPossibleExchange(InventorySlotType.FirstWeapon));
    }

    [Theory]
    [InlineData(DropOrigin.LuckyDrop, "Luck")]
    [InlineData(DropOrigin.Steal, "Stolen")]
    public void What_luck_or_a_thief_has_brought_glows(DropOrigin origin, string effect)
    {
        var made = _world.Server.Run(() => Lay("Bow", SkillRarity.Epic, origin));
        _world.Ticks(5);
        // Only the new droppable is searched, since the constructor's bow lies at the same spot.
        // Single also fails if the effect is missing or there twice.
        Assert.True(made.GetComponentsInChildren<PooledParticleSystem>().Single(shown => shown.Name == effect).IsPlaying);
    }

    [Fact]
    public void Guests_see_what_the_server_has_laid_out()
    {
        using var match = OpenMatch.Dedicated();
        var guest = match.Join("ann");
        var own = guest.Own!.Transform.Position;
        // The droppables are split at 25 units from the guest: near ones under true, far ones
        // under false. A lookup gives an empty group for a missing key, so the two checks below
        // fail properly instead of throwing.
        var placed = match.ServerSide.Run(() => Runtime.Current.Scenes.FindAll<DroppableController>().ToLookup(placed => Vector3.Distance(placed.Transform.Position, own) < 25));
        var seen = guest.Side.Run(static () => Runtime.Current.Scenes.FindAll<DroppableRendererController>());
        Assert.NotEmpty(placed[true]);
        Assert.NotEmpty(placed[false]);
        // The guest must show at least as many as lie near and may show up to a quarter of the far
        // ones as well. With 6 near and 41 far, 6 to 16 are accepted, because 41 / 4 rounds down
        // to 10.
        Assert.InRange(seen.Count(static shown => shown.Renderer.Exists()), placed[true].Count(), placed[true].Count() + placed[false].Count() / 4);
    }

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Looks the skill up in the current runtime's assets, so it has to be called inside Run.
    /// Things without grades, such as the medkit, use the rarity None.
    /// </summary>
    private static SkillProfile New(string skill, SkillRarity rarity) => Runtime.Current.Get<AssetDatabase>().Load<SkillObject>(skill)!.GetSkillProfile(rarity)!;

    /// <summary>
    /// Lays a new droppable at the origin; callers move it afterwards. It must be called inside the
    /// server's Run. The profile is set before the renderer is added and the object is spawned, so
    /// neither meets an empty droppable.
    /// </summary>
    private DroppableController Lay(string skill, SkillRarity rarity, DropOrigin origin = DropOrigin.Death)
    {
        var made = _world.Server.Instantiate("DroppableController", default).GetComponent<DroppableController>()!;
        made.SetSkillProfile(New(skill, rarity), origin, 0);
        made.AddComponent<DroppableRendererController>();
        _world.Server.NetworkServer.Spawn(made.SceneObject);
        return made;
    }

    /// <summary>
    /// Gives the existing droppable another skill and lets two ticks pass for the renderer to
    /// follow. It enters Run itself and advances the world, so it is called from outside Run.
    /// </summary>
    private void Put(string skill, SkillRarity rarity)
    {
        _world.Server.Run(() => _droppable.SetSkillProfile(New(skill, rarity), DropOrigin.Death, 0));
        _world.Ticks(2);
    }
}
