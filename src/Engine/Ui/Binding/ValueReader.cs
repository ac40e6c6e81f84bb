using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine.Ui;

/// <summary>Reads one property of an object, and tells whether the value has changed since the last time.</summary>
internal abstract class ValueReader(PropertyInfo property)
{
    public PropertyInfo Property => property;

    /// <summary>The type of the value.</summary>
    public Type Type => property.PropertyType;

    /// <summary>Reads into <paramref name="held"/>; false when it already holds an equal value.</summary>
    /// <remarks>
    /// Value types are written into their existing box, so that scrolling a list does not allocate. A caller that stores the value must
    /// copy it.
    /// </remarks>
    public abstract bool Read(object owner, ref object? held);

    public static ValueReader Of(PropertyInfo property)
    {
        var owner = property.DeclaringType!;
        if (owner.IsValueType)
            return new Slow(property);

        var kind = property.PropertyType.IsValueType && Nullable.GetUnderlyingType(property.PropertyType) == null ? typeof(Number<,>) : typeof(Thing<,>);
        return (ValueReader)Activator.CreateInstance(kind.MakeGenericType(owner, property.PropertyType), property)!;
    }

    private sealed class Thing<TOwner, T>(PropertyInfo property) : ValueReader(property) where TOwner : class
    {
        private readonly Func<TOwner, T> _get = property.GetMethod!.CreateDelegate<Func<TOwner, T>>();

        public override bool Read(object owner, ref object? held)
        {
            object? value = _get((TOwner)owner);
            if (Equals(held, value))
                return false;

            held = value;
            return true;
        }
    }

    private sealed class Number<TOwner, T>(PropertyInfo property) : ValueReader(property) where TOwner : class where T : struct
    {
        private readonly Func<TOwner, T> _get = property.GetMethod!.CreateDelegate<Func<TOwner, T>>();

        public override bool Read(object owner, ref object? held)
        {
            var value = _get((TOwner)owner);
            if (held is not T before)
                held = value;
            else if (EqualityComparer<T>.Default.Equals(before, value))
                return false;
            else
                Unsafe.Unbox<T>(held) = value;

            return true;
        }
    }

    /// <summary>For properties of value types, which are read by slower reflection because no delegate fits their getters.</summary>
    private sealed class Slow(PropertyInfo property) : ValueReader(property)
    {
        public override bool Read(object owner, ref object? held)
        {
            var value = Property.GetValue(owner);
            if (Equals(held, value))
                return false;

            held = value;
            return true;
        }
    }
}
