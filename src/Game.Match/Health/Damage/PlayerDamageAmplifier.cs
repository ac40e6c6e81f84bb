namespace Game.Match.Health;

/// <summary>Changes the damage of a player's hits: further pellets of one shot count less, and temporary bonuses are added.</summary>
[Reusable]
public sealed partial class PlayerDamageAmplifier : Behaviour, IDamageAmplifier
{
    /// <inheritdoc cref="ShotgunDamageAmplifier.UsualShares"/>
    [Field] private List<float> _shotgunBulletDamagePercentage = [.. ShotgunDamageAmplifier.UsualShares];

    private ShotgunDamageAmplifier _shotgunDamageAmplifier = null!;

    public PlayerDamageAmplifierScheduler PlayerDamageAmplifierScheduler { get; private set; } = null!;

    public int AmplifyDamage(int damage, SceneObject objectWhoReceivedDamage, ref HitData hitData) =>
        PlayerDamageAmplifierScheduler.AmplifyDamage(
            _shotgunDamageAmplifier.AmplifyDamage(damage, objectWhoReceivedDamage, ref hitData), objectWhoReceivedDamage, ref hitData);

    protected override void Awake()
    {
        PlayerDamageAmplifierScheduler = new PlayerDamageAmplifierScheduler(SceneObject);
        _shotgunDamageAmplifier = new ShotgunDamageAmplifier(_shotgunBulletDamagePercentage);
    }
}
