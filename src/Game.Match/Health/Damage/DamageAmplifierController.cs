namespace Game.Match.Health;

/// <summary>Makes hits harder by a share: those that its object receives and, unless told otherwise, those that it deals.</summary>
public sealed class DamageAmplifierController : Behaviour, IDamageAmplifier
{
    private float _percentage;
    private bool _onlyMyself;
    private Func<SceneObject, HitData, bool>? _cmp;

    /// <param name="percentage">What is added, as a share of the damage.</param>
    /// <param name="onlyMyself">Only for hits that the object receives.</param>
    /// <param name="cmp">Tells which hits count, by who receives them.</param>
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
