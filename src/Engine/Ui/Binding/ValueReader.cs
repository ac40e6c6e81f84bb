using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine.Ui;

/// <summary>Reads one property of an object, and tells whether the value has changed since the last time.</summary>
internal abstract class ValueReader
{
    public PropertyInfo Property { get; private set; } = null!;

    /// <summary>The type of the value.</summary>
    public Type Type => Property.PropertyType;

    /// <summary>Reads into <paramref name="held"/>; false when it already holds an equal value.</summary>
    /// <remarks>
    /// Value types are written into their existing box, so that scrolling a list does not allocate. A caller that stores the value must
    /// copy it.
    /// </remarks>
    public abstract bool Read(object owner, ref object? held);

    public static ValueReader Of(PropertyInfo property)
    {
        var owner = property.DeclaringType!;
        var kind = property.PropertyType.IsValueType && Nullable.GetUnderlyingType(property.PropertyType) == null ? typeof(Number<,>) : typeof(Thing<,>);

        // The constructors take no arguments, because the runtime would compile a method for each of them.
        var reader = owner.IsValueType ? new Slow() : (ValueReader)Activator.CreateInstance(kind.MakeGenericType(owner, property.PropertyType))!;
        reader.Property = property;
        reader.FindGetter(property.GetMethod!);
        return reader;
    }

    protected virtual void FindGetter(MethodInfo getter)
    {
    }

    private sealed class Thing<TOwner, T> : ValueReader where TOwner : class
    {
        private Func<TOwner, T> _get = null!;

        public override bool Read(object owner, ref object? held)
        {
            object? value = _get((TOwner)owner);
            if (Equals(held, value))
                return false;

            held = value;
            return true;
        }

        protected override void FindGetter(MethodInfo getter) => _get = getter.CreateDelegate<Func<TOwner, T>>();
    }

    private sealed class Number<TOwner, T> : ValueReader where TOwner : class where T : struct
    {
        private Func<TOwner, T> _get = null!;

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

        protected override void FindGetter(MethodInfo getter) => _get = getter.CreateDelegate<Func<TOwner, T>>();
    }

    /// <summary>For properties of value types, which are read by slower reflection because no delegate fits their getters.</summary>
    private sealed class Slow : ValueReader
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
