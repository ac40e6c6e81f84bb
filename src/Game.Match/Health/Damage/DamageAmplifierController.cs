namespace Game.Match.Health;

/// <summary>Raises the damage of hits that its object receives and, unless set otherwise, of those that it deals.</summary>
public sealed class DamageAmplifierController : Behaviour, IDamageAmplifier
{
    private float _percentage;
    private bool _onlyMyself;
    private Func<SceneObject, HitData, bool>? _cmp;

    /// <param name="percentage">The additional damage, as a share of the original damage.</param>
    /// <param name="onlyMyself">Whether only hits count that the object receives.</param>
    /// <param name="cmp">Selects the hits that count, by victim and hit; null for all.</param>
    public void Setup(float percentage, bool onlyMyself, Func<SceneObject, HitData, bool>? cmp)
    {
        _percentage = percentage;
        _onlyMyself = onlyMyself;
        _cmp = cmp;
    }

    public int AmplifyDamage(int damage, SceneObject objectWhoReceivedDamage, ref HitData hitData) =>
        (_cmp != null && !_cmp(objectWhoReceivedDamage, hitData)) || (_onlyMyself && objectWhoReceivedDamage != SceneObject)
            ? damage
            : (int)MathF.Ceiling(damage * _percentage + damage);
}
