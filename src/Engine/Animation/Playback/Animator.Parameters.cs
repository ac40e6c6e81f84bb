/*
 * Keeps parameters of all types as floats in one array, in the order of the controller's
 * parameters. The public methods take a name or its hash, bind the animator if needed and then
 * find the index; the internal ones take indices directly and rely on that binding.
 */
namespace Engine.Animation;

public sealed partial class Animator
{
    /// <summary>Sets a parameter by the hash of its name; an unknown parameter is ignored.</summary>
    public void SetFloat(int parameter, float value) => Set(parameter, value);
    /// <summary>
    /// Stored as a float, so whole numbers beyond 16,777,216 may be rounded.
    /// </summary>
    public void SetInteger(int parameter, int value) => Set(parameter, value);
    public void SetBool(int parameter, bool value) => Set(parameter, value ? 1 : 0);

    /// <summary>Sets a trigger, which stays set until a transition consumes it.</summary>
    public void SetTrigger(int parameter) => Set(parameter, 1);
    public void ResetTrigger(int parameter) => Set(parameter, 0);

    public void SetFloat(string parameter, float value) => SetFloat(HashOf(parameter), value);
    public void SetInteger(string parameter, int value) => SetInteger(HashOf(parameter), value);
    public void SetBool(string parameter, bool value) => SetBool(HashOf(parameter), value);
    public void SetTrigger(string parameter) => SetTrigger(HashOf(parameter));
    public void ResetTrigger(string parameter) => ResetTrigger(HashOf(parameter));

    public float GetFloat(int parameter) => Get(parameter);
    public bool GetBool(int parameter) => Get(parameter) != 0;
    public float GetFloat(string parameter) => GetFloat(HashOf(parameter));
    public bool GetBool(string parameter) => GetBool(HashOf(parameter));

    /// <summary>The value of a parameter by index; 0 for -1.</summary>
    internal float Value(int index) => index < 0 ? 0 : _values[index];

    /// <summary>
    /// True for an empty array, so a transition without conditions is not held back here.
    /// </summary>
    internal bool Meets(AnimatorCondition[] conditions)
    {
        foreach (var condition in conditions)
        {
            if (!condition.Holds(_values[condition.Parameter]))
                return false;
        }

        return true;
    }

    internal bool HasTrigger(AnimatorTransition transition)
    {
        foreach (var condition in transition.Conditions)
        {
            if (IsTrigger(condition.Parameter))
                return true;
        }

        return false;
    }

    /// <summary>
    /// Sets only triggers back to 0; other parameters in the conditions keep their values.
    /// </summary>
    internal void UseTriggers(AnimatorCondition[] conditions)
    {
        foreach (var condition in conditions)
        {
            if (IsTrigger(condition.Parameter))
                _values[condition.Parameter] = 0;
        }
    }

    /// <summary>
    /// Needs a controller and a valid index; it checks neither.
    /// </summary>
    private bool IsTrigger(int index) => Controller!.Parameters[index].Type == AnimatorParameterType.Trigger;

    private void Set(int parameter, float value)
    {
        // Must come before the write, because binding can replace the array or reset it to
        // defaults, which would lose the new value.
        BindIfNeeded();
        if (Controller.Exists() && Controller.FindParameter(parameter) is >= 0 and var index)
            _values[index] = value;
    }

    /// <summary>
    /// An unknown parameter and a missing controller both give 0, so GetBool gives false for them.
    /// </summary>
    private float Get(int parameter)
    {
        BindIfNeeded();
        return Controller.Exists() ? Value(Controller.FindParameter(parameter)) : 0;
    }
}
