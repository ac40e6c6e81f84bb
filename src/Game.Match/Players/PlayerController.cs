using System.Numerics;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Players;

/// <summary>The networked root of a player's object; its network id identifies the player.</summary>
[Reusable]
public partial class PlayerController : GameNetworkBehaviour, IInfraredData
{
    [Dependency] private partial GameCore Core { get; }

    private const float ShortestDirection = 0.00001f;

    private InfraredVisionDataCollector? _infraredVision;
    private MovementController? _movement;

    /// <summary>The player's profile; null before the set-up. Changes are only sent to clients by <see cref="RefreshProfile"/>.</summary>
    public PlayerProfile? Profile { get; private set; }

    public string? PlayerId => Profile?.PlayerId;

    public bool IsGuard => Profile?.CharacterKey.Contains("guard", StringComparison.Ordinal) == true;

    /// <summary>Whether the player is one of the rare guards with legendary weapons.</summary>
    public bool IsGuardUnique => IsGuard && Profile!.CharacterKey.Contains("unique", StringComparison.Ordinal);

    /// <summary>Whether the object is the burning edge of the arena or a volcano, which deal damage like players.</summary>
    public bool IsArenaFire =>
        Profile is { CharacterKey: var key } && (key.Contains("redzone", StringComparison.Ordinal) || key.Contains("lava", StringComparison.Ordinal));

    /// <summary>Whether the object is a minion or a carried child.</summary>
    public bool IsChild => ParentNetId != 0;

    [Sync] private partial ProfileDataStruct ProfileData { get; set; }

    [Sync] public partial bool IsBot { get; set; }

    /// <summary>Whether the object is a character without a player, whose name is a localization key.</summary>
    [Sync] public partial bool IsNpc { get; set; }

    /// <summary>The network id of the player to whom a minion or child belongs; 0 for other players.</summary>
    [Sync] public partial uint ParentNetId { get; set; }

    /// <summary>Whether the player's weapon carries poison, which all clients show.</summary>
    [Sync] public partial bool HasPoisonWeaponBuff { get; set; }

    /// <summary>Additional things that the player's map shows.</summary>
    [Sync] public partial MiniMapModifier MiniMapModifier { get; private set; }

    [Sync] public partial AttackStatus AttackStatus { get; private set; }

    /// <summary>The look of an active ability, also for clients that receive the player later.</summary>
    [Sync] public partial SpecialProperties SpecialProperties { get; private set; }

    /// <summary>The tick at which the server set <see cref="SpecialProperties"/>.</summary>
    [Sync] public partial int SpecialTick { get; private set; }

    /// <summary>On the server, sets the look of an ability that begins or ends now.</summary>
    public void Describe(SpecialProperties special) => (SpecialProperties, SpecialTick) = (special, GameCore.Tick);

    /// <summary>On the server, gives the player a profile.</summary>
    public void SetupProfile(PlayerProfile profile)
    {
        Profile = profile;
        RefreshProfile();
    }

    /// <summary>On the server, sends the present profile to clients.</summary>
    public void RefreshProfile()
    {
        if (Profile is { } profile)
            ProfileData = profile.GetProfileData();
    }

    /// <summary>On the server, puts the player into a team.</summary>
    public void UpdateTeamId(string teamId)
    {
        if (Profile is not { } profile)
            return;

        profile.TeamId = teamId;
        RefreshProfile();
    }

    /// <summary>Replaces the player's character. The server only allows it in local matches.</summary>
    /// <param name="character">The new character; None or Random to keep the present one.</param>
    /// <param name="itemKeys">The new items; empty to keep the present ones.</param>
    /// <param name="itemLevels">The level of each item.</param>
    [ServerCall] public partial void CmdChangePlayerCharacter(CharacterEnum character, string[] itemKeys, int[] itemLevels);

    /// <summary>The name to show. The names of characters without a player are translated.</summary>
    public string? GetLocalizedName() => IsNpc ? Localize(Profile?.Name) : Profile?.Name;

    /// <summary>On the server, changes the additional things that the player's map shows.</summary>
    public void UpdateMinimapModifier(MiniMapModifier modifier)
    {
        if (!ServerOnly())
            return;

        MiniMapModifier = modifier;
        if (modifier.IsInfraredVisionEnabled && _infraredVision.Exists())
            _infraredVision.Setup(this);
    }

    /// <summary>On the client, the data of infrared vision; null when it has not changed since the last call.</summary>
    public IReadOnlyList<InfraredNetworkData>? GetMinimapInfraredData() =>
        ClientOnly() && _infraredVision.Exists() ? _infraredVision.GetData() : null;

    /// <summary>On the server, turns the player on all machines. A player who cannot move only turns when forced.</summary>
    public void AdjustOrientation(Vector2 direction, bool force)
    {
        if (!ServerOnly())
            return;

        Turn(direction, force);
        RpcAdjustOrientation(direction, force);
    }

    /// <summary>On the server, allows the player to turn again.</summary>
    public void UnlockRotation()
    {
        if (ServerOnly())
            RpcUnlockRotation();
    }

    public void StartEffect(EffectType effect, float durationInSeconds)
    {
        if (effect == EffectType.None)
            return;

        foreach (var shown in SceneObject.Each<IEffect>())
            shown.StartEffect(effect, durationInSeconds);
    }

    public void StopEffect(EffectType effect)
    {
        if (effect == EffectType.None)
            return;

        foreach (var shown in SceneObject.Each<IEffect>())
            shown.StopEffect(effect);
    }

    /// <summary>On the server, starts or stops an effect on all machines.</summary>
    /// <param name="effect">The effect.</param>
    /// <param name="durationInSeconds">Duration in seconds; 0 for the effect's own.</param>
    /// <param name="shouldStop">Whether to stop the effect.</param>
    /// <param name="lasts">Whether the effect lasts until it was stopped as often as started. Clients that receive the player later then show it, too.</param>
    public void NotifyEffect(EffectType effect, float durationInSeconds, bool shouldStop, bool lasts = false)
    {
        if (!ServerOnly())
            return;

        if (lasts && GetComponent<StatusSystem>() is { } statuses)
        {
            if (shouldStop)
                statuses.TriggerStopEffect(effect);
            else
                statuses.TriggerStartEffect(effect);

            return;
        }

        Show(effect, durationInSeconds, shouldStop);
        RpcNotifyEffect(effect, durationInSeconds, shouldStop);
    }

    /// <summary>On the server, starts the bar above the player, which only the player and those who watch him see. It replaces the last one.</summary>
    /// <param name="durationInSeconds">Duration in seconds; 0 to only remove the last bar.</param>
    /// <param name="isFilling">Whether the bar runs full instead of empty.</param>
    /// <param name="color">The colour; null for the usual one.</param>
    public void ServerNotifyStartCooldownBar(float durationInSeconds, bool isFilling = false, Color? color = null)
    {
        if (ServerOnly())
            RpcNotifyStartCooldownBar(new CooldownBar(GameCore.Tick, durationInSeconds, isFilling) { Color = color });
    }

    public void SetCooldownBarPercentageServer(float percentage)
    {
        if (ServerOnly())
            RpcSetCooldownBarPercentage(percentage);
    }

    public void ApplyWeaponPoisonBuff(bool isPoisoned) => HasPoisonWeaponBuff = isPoisoned;

    [ClientCall(Channel = 2, LastsUntil = nameof(RpcStopSpecial))] public partial void RpcStartSpecial(SpecialProperties properties);

    /// <summary>Shows a special that ends by itself.</summary>
    [ClientCall(Channel = 2)] public partial void RpcPlaySpecial(SpecialProperties properties);

    [ClientCall(Channel = 2)] public partial void RpcStopSpecial(SpecialProperties properties);

    [ClientCall] private partial void RpcAdjustOrientation(Vector2 direction, bool force);

    [ClientCall] private partial void RpcUnlockRotation();

    [ClientCall(Channel = 2)] private partial void RpcNotifyEffect(EffectType effect, float durationInSeconds, bool shouldStop);

    [ClientCall(Channel = 2, LastsUntil = nameof(RpcNotifyStartCooldownBar))] private partial void RpcNotifyStartCooldownBar(CooldownBar bar);

    [ClientCall(Channel = 3)] private partial void RpcSetCooldownBarPercentage(float percentage);

    protected override void AwakeCallback()
    {
        _infraredVision = GetComponent<InfraredVisionDataCollector>();
        _movement = GetComponent<MovementController>();
    }

    protected override void StartClientCallback() => ReadProfile();

    private void OnCmdChangePlayerCharacter(CharacterEnum character, string[] itemKeys, int[] itemLevels) =>
        GameCore.MatchReferee!.ChangeCharacter(this, character, itemKeys, itemLevels);

    private void OnProfileDataChanging(ProfileDataStruct data)
    {
        ProfileData = data;
        ReadProfile();
        if (Profile is not { } profile)
            return;

        foreach (var observer in SceneObject.Each<IPlayer>())
            observer.OnPlayerProfileChanged(profile);
    }

    private void ReadProfile()
    {
        if (!IsServer && ProfileData.Data.Length > 0)
            Profile = new PlayerProfile(ProfileData);
    }

    private void OnRpcStartSpecial(SpecialProperties properties)
    {
        foreach (var observer in SceneObject.Each<ISpecial>())
            observer.StartSpecial(properties);
    }

    private void OnRpcPlaySpecial(SpecialProperties properties) => OnRpcStartSpecial(properties);

    private void OnRpcStopSpecial(SpecialProperties properties)
    {
        foreach (var observer in SceneObject.Each<ISpecial>())
            observer.StopSpecial(properties);
    }

    private void OnRpcAdjustOrientation(Vector2 direction, bool force)
    {
        Turn(direction, force);
        foreach (var weapon in SceneObject.Each<IAimWeapon>())
        {
            weapon.ForceAimRotation(direction);
            weapon.StopAimRotation();
        }
    }

    private void OnRpcUnlockRotation()
    {
        foreach (var weapon in SceneObject.Each<IAimWeapon>())
        {
            weapon.UnlockAllRotationChange();
            weapon.StopAimRotationImmediately();
            weapon.UnlockWeaponChange();
        }
    }

    /// <summary>Ignored on a host, which has shown the effect when its server started it.</summary>
    private void OnRpcNotifyEffect(EffectType effect, float durationInSeconds, bool shouldStop)
    {
        if (!IsServer)
            Show(effect, durationInSeconds, shouldStop);
    }

    private void OnRpcNotifyStartCooldownBar(CooldownBar bar)
    {
        var elapsed = MathF.Max((GameCore.Tick - bar.StartTick) / (float)GameConstants.TicksPerSecond, 0);
        foreach (var shown in SceneObject.Each<IPlayerSkillCooldown>())
        {
            shown.SetCooldownColor(bar.Color);
            shown.StartPlayerSkillCooldown(bar.Seconds, bar.IsFilling ? 1 : 0, elapsed);
        }
    }

    private void OnRpcSetCooldownBarPercentage(float percentage)
    {
        foreach (var bar in SceneObject.Each<IPlayerSkillCooldown>())
            bar.SetCooldownBarPercentage(percentage);
    }

    private void Show(EffectType effect, float durationInSeconds, bool shouldStop)
    {
        if (shouldStop)
            StopEffect(effect);
        else
            StartEffect(effect, durationInSeconds);
    }

    private void Turn(Vector2 direction, bool force)
    {
        if (!force && _movement.Exists() && _movement.IsLocked)
            return;

        Transform.Rotation = Rotation.Yaw(direction.Length() <= ShortestDirection ? 0 : Rotation.YawOf(direction.ToVector3()));
    }

    // Infrared vision shows nearby players; for the viewer's own team and for minions, only the guards.
    bool IInfraredData.IsPlayer() => true;

    bool IInfraredData.IsGuard() => IsGuard;

    float IInfraredData.GetHealthPercentage() => GetComponent<HealthController>() is { } health ? health.CurrentHealthPercent : 0;

    Vector3 IInfraredData.GetPosition() => Transform.Position;

    InfraredProfile IInfraredData.GetProfile() => new(Profile?.CharacterKey ?? "", SkillCategory.None, SkillSubCategory.None, SkillRarity.None);

    uint IInfraredData.GetNetId() => NetId;

    bool IInfraredData.IsDataValid(PlayerController player)
    {
        if (Vector3.Distance(player.Transform.Position, Transform.Position) > player.MiniMapModifier.InfraredRadius)
            return false;

        return IsGuard || (!IsChild && !Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false));
    }
}
