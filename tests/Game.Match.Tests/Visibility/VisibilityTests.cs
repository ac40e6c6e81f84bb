/*
 * Spawns two animals on a server with one client and checks how bushes, distance, actions and
 * blindness decide whether the seeker sees the hidden one. Each test starts from the constructor's
 * state: the hidden animal is in a bush, and the seeker stands 3 units away outside it. Changes
 * run through OnServer, and Seen waits before it asks. The test of the one-second reveal asks
 * directly instead, since that wait would outlast what it measures.
 */
using System.Numerics;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Status;
using Game.Match.Visibility;

namespace Game.Match.Tests.Visibility;

public sealed class VisibilityTests : IDisposable
{
    private readonly MatchWorld _world = new(clients: 1);
    private readonly VisibilityConfig _bush = new() { Type = VisibilityType.Grass, IsVisibleByRadius = true, SetVisibleAfterAction = true };
    private readonly VisibilityController _hidden;
    private readonly VisibilityController _seeker;

    public VisibilityTests()
    {
        // The radius of 4 explains the distances in the bush test: 3 and 1 lie within it, 4.5
        // beyond.
        _world.Register("Animal", static animal => animal.AddComponent<VisibilityController>().InsertOrUpdateRadiusOfType(VisibilityType.Grass, 4));
        _hidden = _world.Spawn<VisibilityController>("Animal");
        _seeker = _world.Spawn<VisibilityController>("Animal", position: new Vector3(3, 0, 0));
        OnServer(() => _hidden.InjectConfiguration(_bush));
    }

    [Fact]
    public void A_bush_hides_from_outside_and_from_afar()
    {
        Assert.Equal(VisibilityStatus.Invisible, Seen());
        // Without an observer the answer is Visible, even while the seeker gets Invisible.
        Assert.Equal(VisibilityStatus.Visible, _world.Server.Run(() => _hidden.IsVisibleBy(null)));

        // The same configuration object stands for the same bush, so at distance 3 the radius now
        // lets the seeker see.
        OnServer(() => _seeker.InjectConfiguration(_bush));
        Assert.Equal(VisibilityStatus.Visible, Seen());

        OnServer(() => _seeker.Transform.Position = new Vector3(4.5f, 0, 0));
        Assert.Equal(VisibilityStatus.Invisible, Seen());

        // Players in different bushes of the same kind do not see each other.
        OnServer(() =>
        {
            // At this distance a shared bush would reveal the hidden animal, so only the separate
            // configuration can explain the result.
            _seeker.Transform.Position = new Vector3(1, 0, 0);
            _seeker.ResetAllConfigs();
            _seeker.InjectConfiguration(new VisibilityConfig { Type = VisibilityType.Grass, IsVisibleByRadius = true });
        });
        Assert.Equal(VisibilityStatus.Invisible, Seen());
    }

    [Fact]
    public void Overlapping_volumes_of_a_bush_are_left_one_by_one()
    {
        OnServer(() =>
        {
            // The constructor has injected the bush once already. This makes two entries, and the
            // first removal leaves one that still hides.
            _hidden.InjectConfiguration(_bush);
            _hidden.RemoveConfiguration(_bush.Id);
        });
        Assert.Equal(VisibilityStatus.Invisible, Seen());

        OnServer(() => _hidden.RemoveConfiguration(_bush.Id));
        Assert.Equal(VisibilityStatus.Visible, Seen());
        Assert.False(_hidden.HasType(VisibilityType.Grass));
    }

    [Theory]
    [InlineData(ChangeHealthOrigin.HealMusicAura, VisibilityStatus.Invisible)]
    [InlineData(ChangeHealthOrigin.HealingPool, VisibilityStatus.Visible)]
    public void Whoever_acts_is_seen_for_a_second(ChangeHealthOrigin origin, VisibilityStatus status)
    {
        OnServer(() => _hidden.OnHealed(origin));
        Assert.Equal(status, _world.Server.Run(() => _hidden.IsVisibleBy(_seeker)));

        // With 19 and then 1 more tick the test pins the end exactly: the reveal still holds at
        // tick 19 and is gone at tick 20. The music aura does not reveal at all, so its status
        // stays Invisible throughout.
        _world.Ticks(19);
        Assert.Equal(status, _world.Server.Run(() => _hidden.IsVisibleBy(_seeker)));

        _world.Ticks(1);
        Assert.Equal(VisibilityStatus.Invisible, _world.Server.Run(() => _hidden.IsVisibleBy(_seeker)));
    }

    [Fact]
    public void The_blind_see_no_farther_than_their_radius()
    {
        OnServer(() =>
        {
            // Takes the bush out of play, so that distance 3 against the blindness radius of 2 is
            // the only reason not to see.
            _hidden.ForceVisibility(true);
            _seeker.ApplyBlindness(2, EffectType.None);
        });
        Assert.Equal(VisibilityStatus.Invisible, Seen());
        Assert.True(_world.Clients[0].Find(_seeker) is { IsBlind: true, BlindnessRadius: 2 });

        OnServer(() => _seeker.Transform.Position = new Vector3(1, 0, 0));
        Assert.Equal(VisibilityStatus.Visible, Seen());
    }

    [Fact]
    public void The_stronger_of_two_blindnesses_counts_until_it_ends()
    {
        Assert.Equal((true, 2.2f), After(() => _seeker.ApplyBlindness(2.2f, EffectType.Blind)));
        // The smaller radius is the stronger blindness: adding 3 keeps 2.2, and removing 2.2
        // brings up 3. After the last removal the radius still reads 3, so it means something only
        // while IsBlind is true.
        Assert.Equal((true, 2.2f), After(() => _seeker.ApplyBlindness(3, EffectType.Blind)));
        Assert.Equal((true, 3), After(() => _seeker.RemoveBlindness(2.2f, EffectType.Blind)));
        Assert.Equal((false, 3), After(() => _seeker.RemoveBlindness(3, EffectType.Blind)));

        (bool IsBlind, float Radius) After(Action action)
        {
            OnServer(action);
            return (_seeker.IsBlind, _seeker.BlindnessRadius);
        }
    }

    public void Dispose() => _world.Dispose();

    private void OnServer(Action action) => _world.Server.Run(action);

    /// <summary>The visibility after 25 ticks, when it has adapted to the changes.</summary>
    private VisibilityStatus Seen()
    {
        _world.Ticks(25);
        return _world.Server.Run(() => _hidden.IsVisibleBy(_seeker));
    }
}
