using System.Numerics;
using Engine.Particles;
using Game.Match.Effects;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Tests.Flow;

namespace Game.Match.Tests.Players;

/// <summary>Lasting effects on a player are visible on all clients that see the player, even if they joined later.</summary>
public sealed class ComingIntoSightTests
{
    [Theory]
    [InlineData(EffectType.PeacockDazzle)]
    [InlineData(EffectType.Stinky)]
    public void Whoever_joins_later_sees_what_lasts_on_others(EffectType effect)
    {
        using var match = OpenMatch.Dedicated();
        match.Join("ann");
        match.Wait(1);
        var ann = match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject("ann")!;
        match.ServerSide.Run(() => Set(ann, effect, isOn: true));
        var bob = match.Join("bob");
        match.Wait(1);
        Assert.True(IsSeen(bob.Side, effect));
        match.ServerSide.Run(() => Set(ann, effect, isOn: false));
        match.Wait(2);
        Assert.False(IsSeen(bob.Side, effect));
    }

    /// <summary>The host's player, like any other, hears nothing of effects on players out of sight.</summary>
    [Theory]
    [InlineData(EffectType.PeacockDazzle)]
    [InlineData(EffectType.Stinky)]
    [InlineData(EffectType.MolotovFire)]
    public void A_host_sees_no_more_and_no_less_on_who_comes_back(EffectType effect)
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        match.Wait(1);
        var place = ann.Own!.Transform.Position + Vector3.UnitX;
        var bot = match.Referee.PlayersCollection.BotsInGame[0];
        Go(place);
        Switch(true);
        Assert.True(IsSeen(ann.Side, effect));

        Go(place + new Vector3(100, 0, 0));
        Go(place);
        Assert.True(IsSeen(ann.Side, effect));

        Go(place + new Vector3(100, 0, 0));
        Switch(false);
        Go(place);
        Assert.False(IsSeen(ann.Side, effect));

        Switch(true);
        Assert.True(IsSeen(ann.Side, effect));
        Switch(false);
        Assert.False(IsSeen(ann.Side, effect));

        void Go(Vector3 to)
        {
            match.ServerSide.Run(() => bot.GetComponent<MovementController>()!.SyncWarp(to));
            match.Wait(2);
        }

        void Switch(bool isOn)
        {
            match.ServerSide.Run(() => Set(bot, effect, isOn));
            match.Wait(2);
        }
    }

    private static void Set(SceneObject player, EffectType effect, bool isOn)
    {
        var (aim, statuses) = (player.GetComponent<TimedShootModifier>()!, player.GetComponent<StatusSystem>()!);
        if (effect == EffectType.PeacockDazzle && isOn)
            aim.Activate();
        else if (effect == EffectType.PeacockDazzle)
            aim.Deactivate();
        else if (isOn)
            statuses.TriggerStartEffect(effect);
        else
            statuses.TriggerStopEffect(effect);
    }

    private static bool IsSeen(MatchSide side, EffectType effect)
    {
        var look = effect == EffectType.MolotovFire ? EffectType.Flames : effect;
        return side.Run(() =>
            Runtime.Current.Scenes.FindAll<ParticleSystem>().Any(shown => shown.IsPlaying && shown.SceneObject.ActiveInHierarchy && shown.Name.StartsWith($"{look}Effect", StringComparison.Ordinal)));
    }
}
