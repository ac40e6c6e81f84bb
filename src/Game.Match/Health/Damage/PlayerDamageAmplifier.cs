namespace Game.Match.Health;

/// <summary>What every player has between a hit and its damage: pellets of one shot count less and less, and bonuses add up.</summary>
[Reusable]
public sealed partial class PlayerDamageAmplifier : Behaviour, IDamageAmplifier
{
    /// <summary>The shares that the first, the second and all further pellets of a shot do.</summary>
    [Field] private List<float> _shotgunBulletDamagePercentage = [0.9f, 0.2f, 0.1f];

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
