/*
 * Plays the effects of an order from the rat. ShowSpecialAnim turns direction and range into a
 * place, asks the target finder who is there to choose a sign, then makes the minions duck through
 * StartleRats and turns the scream. The signs and the scream are each optional.
 */
using System.Numerics;
using Game.Match.Effects;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Specials;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>Shows the rat: it squeaks an order, its minions duck, and a sign over the target shows whether they will guard or attack.</summary>
public sealed partial class RatRenderer : CommandRenderer
{
    private const float SearchRadius = 3.5f;

    [Field] private PooledParticleSystem? _attackSign;
    [Field] private PooledParticleSystem? _defenseSign;

    /// <summary>Effect that points from the rat to the target.</summary>
    [Field] private PooledParticleSystem? _scream;

    [Field] private TargetFinderAction _targetFinder = null!;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        base.ShowSpecialAnim(properties);
        // Without a range the order needs a player to aim at; with neither there is no target to
        // mark.
        if (properties.Range <= 0 && properties.PlayerNetId == SpecialProperties.NoPlayer)
            return;

        var place = Transform.Position + properties.MoveDir.ToVector3() * properties.Range;
        var target = _targetFinder.CheckForAvailableTargets(properties.PlayerNetId, place, SearchRadius, out var isAlly, out var isSelf, isBotAttacker: false);
        // An enemy and an empty place both get the attack sign; only the rat itself or an ally
        // found there gets the defence sign.
        var sign = isSelf || (target.Exists() && isAlly) ? _defenseSign : _attackSign;
        if (sign.Exists())
        {
            sign.Transform.Position = place;
            sign.Play();
            if (sign.IsPlaying)
                sign.Detach();
        }

        StartleRats();
        if (!_scream.Exists())
            return;

        // An order aimed at the rat itself takes the rat's facing instead of MoveDir.
        _scream.Transform.Rotation = Engine.Rotation.Yaw(Engine.Rotation.YawOf(isSelf ? Transform.Forward : properties.MoveDir.ToVector3()));
        _scream.Play();
    }

    private void StartleRats()
    {
        if (GetComponentInParent<RatCommandController>() is not { } pack)
            return;

        foreach (var rat in pack.MinionsNetIdList)
        {
            if (GameNetworkHelper.GetObjectFromNetIdValue<PlayerRendererController>(rat) is { Character: MinionRenderer shown })
                shown.Squash();
        }
    }
}
