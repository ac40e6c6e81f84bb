namespace Game.Match.Health;

/// <summary>Changes the damage of a player's hits: further pellets of one shot count less, and temporary bonuses are added.</summary>
[Reusable]
public sealed partial class PlayerDamageAmplifier : Behaviour, IDamageAmplifier
{
    /// <summary>The shares of damage that the first, the second and each further pellet of a shot deal.</summary>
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
