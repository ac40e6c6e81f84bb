using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Items;

/// <summary>Makes enemies nearby laugh so hard that they can hardly run.</summary>
[ItemAttr(Cooldown, Reach, Duration)]
public sealed partial class ItemClownNoseController : StickerItemController
{
    private const string Cooldown = "force_laugh_cooldown";
    private const string Reach = "force_laugh_radius";
    private const string Duration = "force_laugh_duration";
    private const string Answer = "clown_nose_answer";
    private const float SlowTier = -7;
    private const int SlowTicks = 14;

    public override string Sticker => "clown_nose";

    protected override EffectType Effect => EffectType.ClownNose;

    protected override float Radius => Get(Reach);

    protected override int CooldownTicks => GetTicks(Cooldown);

    private short Milliseconds => (short)MathF.Round(Get(Duration) * 1000);

    protected override IEnumerator<Wait> Act(PlayerController enemy)
    {
        yield return Wait.Seconds(SecondsToShow);
        if (!enemy.Exists())
            yield break;

        // The server shows it itself, because it accepts only stickers that a player owns from that player's client.
        Laugh(enemy);
        if (!enemy.IsBot)
            RpcShowSticker(enemy.SceneObject);

        if (enemy.GetComponent<StatusSystem>() is { } statuses && enemy.GetComponent<HealthController>() is not { Invincible: true })
        {
            statuses.Apply(
                GameCore.Config.Load<StatusBehaviour>("SlowDownStatusBehaviour")!, SlowTicks, NetId, StatusAttributes.Of(SlowTier), EffectType.SlowStatus);
        }
    }

    [ClientCall] private partial void RpcShowSticker(SceneObject? player);

    /// <summary>Shows the laughing sticker to the enemy, whose client does not receive its own inputs. A host has shown it already.</summary>
    private void OnRpcShowSticker(SceneObject? player)
    {
        if (!IsServer && player.Exists() && player.GetComponent<PlayerController>() is { IsLocalPlayer: true } own)
            Laugh(own);
    }

    private void Laugh(PlayerController enemy) =>
        enemy.GetComponent<GameInputController>()!.AddInput(new StickerGameInput(Answer, Milliseconds), sendToServer: IsServer, serverValidation: false);
}
